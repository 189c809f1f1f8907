namespace Vantor;

/// <summary>The names of the scene, pages and popups of galleries.</summary>
public static class GalleryPages
{
    public const string
        Scene = "GalleryScene",

        // the page of the player's own gallery
        Visualization = "IN_GALLERY_VISUALIZATION",

        // the page of another player's gallery
        Visit = "IN_GALLERY_VISIT",

        // the page of a room that isn't bought yet
        Locked = "IN_GALLERY_LOCKED",

        // the page that appears after a room was bought
        Unlocked = "IN_GALLERY_UNLOCKED",

        // the page for editing a room, while no item is selected
        Edit = "IN_GALLERY_EDIT",

        // the page for editing a room, while an item is selected
        ItemEdit = "IN_ITEM_EDIT",
        Photo = "IN_GALLERY_PHOTO",
        Skins = "IN_SKINS_MENU",
        PopupCancel = "IN_POPUP_CANCEL",
        PopupFull = "IN_GALLERY_IS_FULL",
        PopupTooBig = "IN_GALLERY_ITEM_TOO_BIG",
        PopupMigration = "IN_GALLERY_MIGRATION";

    public static bool IsEditing(string page) => page is Edit or ItemEdit;
}
