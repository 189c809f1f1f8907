namespace Vantor;

/// <summary>The names of the scene, pages and popups of galleries.</summary>
public static class GalleryPageNames
{
    public const string
        SceneName = "GalleryScene",

        // the page of the player's own gallery
        OwnGallery = "IN_GALLERY_VISUALIZATION",

        // the page of another player's gallery
        VisitedGallery = "IN_GALLERY_VISIT",

        // the page of a room that isn't bought yet
        LockedRoom = "IN_GALLERY_LOCKED",

        // the page that appears after a room was bought
        UnlockedRoom = "IN_GALLERY_UNLOCKED",

        // the page for editing a room, while no item is selected
        RoomEditing = "IN_GALLERY_EDIT",

        // the page for editing a room, while an item is selected
        ItemEditing = "IN_ITEM_EDIT",
        PhotoMode = "IN_GALLERY_PHOTO",
        RoomSkins = "IN_SKINS_MENU",
        CancelPopup = "IN_POPUP_CANCEL",
        RoomFullPopup = "IN_GALLERY_IS_FULL",
        ItemTooBigPopup = "IN_GALLERY_ITEM_TOO_BIG",
        MigrationPopup = "IN_GALLERY_MIGRATION";

    public static bool IsEditorPage(string pageName) => pageName is RoomEditing or ItemEditing;
}
