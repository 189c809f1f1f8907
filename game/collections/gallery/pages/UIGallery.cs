namespace Vantor.UI;

/// <summary>Shows who owns the gallery and how many likes it has, and the name, net worth and number of items of the current room.</summary>
public class UIGallery : Component
{
    const string ITEM_AMOUNT_FORMAT = "{0}/{1}";

    /// <summary>True if the view is filled as soon as it is created.</summary>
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

    /// <summary>The room whose net worth is shown; null after the view was hidden.</summary>
    GalleryRoomData? roomOfNetworth;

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

    protected override void OnDisabled() => roomOfNetworth = null;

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

    /// <summary>Shows the net worth of the room. Arrows show whether unsaved changes raise or lower it.</summary>
    public void UpdateNetworthText()
    {
        if (Gallery is not { } gallery)
            return;
        if (gallery.GetCurrentRoom() is not { } room)
            return;

        // nobody edits the gallery of another player, so it has no unsaved changes
        var isVisit = gallery.galleryType == GalleryType.Visit;
        var savedNetworth = room.roomNetworth;
        var shownNetworth = isVisit ? savedNetworth : room.lastCalculatedNetworth;

        // the number only counts when the net worth of the shown room changes
        networthValue?.SetValue(shownNetworth, doFeedback: room == roomOfNetworth);
        roomOfNetworth = room;
        networthUpArrow?.SetActive(shownNetworth > savedNetworth);
        networthDownArrow?.SetActive(shownNetworth < savedNetworth);
    }

    /// <summary>Shows how many items and slots the room has.</summary>
    public void UpdateItemAmountText()
    {
        if (itemAmountText is null)
            return;
        if (Gallery?.GetCurrentRoom() is not { } room)
            return;

        var itemAndSlotCount = (room.itemsData.Count, room.SlotSize);
        if (itemAndSlotCount == shownItems)
            return;

        shownItems = itemAndSlotCount;
        itemAmountText.Content = GetItemsText();
    }

    /// <summary>Returns the numbers of items and slots in the current room, such as "3/10".</summary>
    public static string GetItemsText()
    {
        var room = Gallery?.GetCurrentRoom();
        return room is null ? "" : TextFormat.FillPlaceholders(ITEM_AMOUNT_FORMAT, room.itemsData.Count, room.SlotSize);
    }

    public void UpdateLikeText()
    {
        if (likeAmountText is null)
            return;
        if (Gallery is not { } gallery)
            return;
        if (gallery.likesCount == shownLikes)
            return;

        shownLikes = gallery.likesCount;
        likeAmountText.Content = HelperConvertAndFormat.FormatNumber(shownLikes);
    }

    public void UpdateLikeToggle() => toggleLike?.SetIsOn(Gallery?.hasLiked == true);

    public void UpdateRoomName()
    {
        var roomNumber = Gallery?.currentRoomNumber ?? 0;
        if (roomNameText is null || roomNumber <= 0 || roomNumber == shownRoom)
            return;

        shownRoom = roomNumber;
        roomNameText.Content = HelperCore.GetLocalizedGalleryRoomName(shownRoom);
    }

    public void UpdateRoomControls()
    {
        var isShown = Gallery?.GetVisibleRooms().Count > 1;
        foreach (var control in roomControls)
            control.SetActive(isShown);
    }
}
