namespace Vantor.UI;

/// <summary>Says of the gallery whose it is and how it is liked, and of the current room its name, its worth and how full it is.</summary>
public class UIGallery : Component
{
    const string ITEM_AMOUNT_FORMAT = "{0}/{1}";

    public bool onAwake = true;
    public Text? usernameText, itemAmountText, roomNameText, likeAmountText;
    public ToggleButtonUIBase? toggleLike;
    public UpdatableValue? networthValue;

    /// <summary>Shown when the room has become worth more than the server knows, or less.</summary>
    public SceneObject? networthUpArrow, networthDownArrow;

    /// <summary>What leads to other rooms.</summary>
    public List<SceneObject> roomControls = [];

    // texts are only written anew when they change
    (int Count, int Most) shownItems = (-1, -1);
    int shownRoom = -1, shownLikes = -1;

    static GalleryData? Gallery => Containers.Get<RuntimeGalleryScriptable>().Data.selectedGallery;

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
        var (own, known) = (room.lastCalculatedNetworth, room.roomNetworth);
        networthValue?.SetValue(gallery.galleryType == GalleryType.Visit ? known : own, doFeedback: true);
        networthUpArrow?.SetActive(known < own && gallery.galleryType != GalleryType.Visit);
        networthDownArrow?.SetActive(own < known && gallery.galleryType != GalleryType.Visit);
    }

    public void UpdateItemAmountText()
    {
        if (itemAmountText is null || Gallery?.GetCurrentRoom() is not { } room || (room.itemsData.Count, room.SlotSize) == shownItems)
            return;
        shownItems = (room.itemsData.Count, room.SlotSize);
        itemAmountText.Content = GetItemsText();
    }

    public static string GetItemsText() => Gallery?.GetCurrentRoom() is { } room ? TextFormat.Fill(ITEM_AMOUNT_FORMAT, room.itemsData.Count, room.SlotSize) : "";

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
