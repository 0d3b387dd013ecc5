import QuillonPlus.Shell

MissingPageCode {}
