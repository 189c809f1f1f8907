namespace Vantor;

/// <summary>The names of the scene, pages and popups of galleries.</summary>
public static class GalleryPages
{
    public const string
        Scene = "GalleryScene",

        // the player's own gallery, a visited one, a room that isn't bought yet, and one that was just bought
        Visualization = "IN_GALLERY_VISUALIZATION",
        Visit = "IN_GALLERY_VISIT",
        Locked = "IN_GALLERY_LOCKED",
        Unlocked = "IN_GALLERY_UNLOCKED",

        // a room is edited; ItemEdit is open while an item is selected
        Edit = "IN_GALLERY_EDIT",
        ItemEdit = "IN_ITEM_EDIT",
        Photo = "IN_GALLERY_PHOTO",
        Skins = "IN_SKINS_MENU",
        PopupCancel = "IN_POPUP_CANCEL",
        PopupFull = "IN_GALLERY_IS_FULL",
        PopupTooBig = "IN_GALLERY_ITEM_TOO_BIG",
        PopupMigration = "IN_GALLERY_MIGRATION";

    public static bool IsEditing(string page) => page is Edit or ItemEdit;
}
