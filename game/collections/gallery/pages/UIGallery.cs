namespace Vantor.UI;

/// <summary>Shows who owns the gallery and how many likes it has, and the name, net worth and number of items of the current room.</summary>
public class UIGallery : Component
{
    const string ITEM_AMOUNT_FORMAT = "{0}/{1}";

    public bool onAwake = true;
    public Text? usernameText, itemAmountText, roomNameText, likeAmountText;
    public ToggleButtonUIBase? toggleLike;
    public UpdatableValue? networthValue;

    /// <summary>The arrow that appears when unsaved changes raise the room's net worth.</summary>
    public SceneObject? networthUpArrow;

    /// <summary>The arrow that appears when unsaved changes lower the room's net worth.</summary>
    public SceneObject? networthDownArrow;

    /// <summary>The buttons that lead to other rooms. Hidden if there is only one room.</summary>
    public List<SceneObject> roomControls = [];

    // the numbers of items and slots that the text shows; it is only written again when they change
    (int ItemCount, int SlotCount) shownItems = (-1, -1);
    int shownRoom = -1, shownLikes = -1;

    static GalleryData? Gallery => GameData.Galleries.selectedGallery;

    protected override void OnCreated()
    {
        toggleLike?.OnToggleValueChange.Add(OnLike);
        if (onAwake)
            Fill();
    }

    public void Fill()
    {
        UpdateUserNameText();
        UpdateLikeToggle();
        Refresh();
    }

    protected override void OnStep()
    {
        if (HelperCore.IsFrameToUpdate())
            Refresh();
    }

    void Refresh()
    {
        UpdateNetworthText();
        UpdateItemAmountText();
        UpdateLikeText();
        UpdateRoomName();
        UpdateRoomControls();
    }

    public static void OnLike(bool hasLiked) => Gallery?.SetLike(hasLiked);

    public void UpdateUserNameText() => usernameText?.Content = Gallery?.userName ?? "";

    public void UpdateNetworthText()
    {
        if (Gallery is not { } gallery || gallery.GetCurrentRoom() is not { } room)
            return;

        var currentNetworth = room.lastCalculatedNetworth;
        var savedNetworth = room.roomNetworth;
        networthValue?.SetValue(gallery.galleryType == GalleryType.Visit ? savedNetworth : currentNetworth, doFeedback: true);
        networthUpArrow?.SetActive(savedNetworth < currentNetworth && gallery.galleryType != GalleryType.Visit);
        networthDownArrow?.SetActive(currentNetworth < savedNetworth && gallery.galleryType != GalleryType.Visit);
    }

    public void UpdateItemAmountText()
    {
        if (itemAmountText is null || Gallery?.GetCurrentRoom() is not { } room || (room.itemsData.Count, room.SlotSize) == shownItems)
            return;
        shownItems = (room.itemsData.Count, room.SlotSize);
        itemAmountText.Content = GetItemsText();
    }

    public static string GetItemsText() =>
        Gallery?.GetCurrentRoom() is { } room ? TextFormat.FillPlaceholders(ITEM_AMOUNT_FORMAT, room.itemsData.Count, room.SlotSize) : "";

    public void UpdateLikeText()
    {
        if (likeAmountText is null || Gallery is not { } gallery || gallery.likesCount == shownLikes)
            return;
        shownLikes = gallery.likesCount;
        likeAmountText.Content = HelperConvertAndFormat.FormatNumber(shownLikes);
    }

    public void UpdateLikeToggle() => toggleLike?.SetIsOn(Gallery?.hasLiked == true);

    public void UpdateRoomName()
    {
        if (roomNameText is null || Gallery is not { currentRoomNumber: > 0 } gallery || gallery.currentRoomNumber == shownRoom)
            return;
        shownRoom = gallery.currentRoomNumber;
        roomNameText.Content = HelperCore.GetLocalizedGalleryRoomName(shownRoom);
    }

    public void UpdateRoomControls()
    {
        var isShown = Gallery?.GetVisibleRooms().Count > 1;
        foreach (var control in roomControls)
            control.SetActive(isShown);
    }
}
