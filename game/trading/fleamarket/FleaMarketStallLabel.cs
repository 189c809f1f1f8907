namespace Vantor.FleaMarket;

/// <summary>
/// A stall's label: shows what its seller offers, or the building level that unlocks the stall. A tap selects the stall or opens the upgrade page.
/// </summary>
public sealed class FleaMarketStallLabel : Component
{
    /// <summary>Height of the area that takes taps. It covers the stall, and the visible label is at its upper or lower end.</summary>
    const float TouchHeight = 200;

    static readonly Vector2 visibleSize = new(150, 60);

    public OfferItemView offerView = null!;
    public Text lockedText = null!;
    public Button button = null!;

    /// <summary>The stall's data; null for a stall that the player hasn't unlocked.</summary>
    FleaMarketSlotData? slot;
    Action<FleaMarketSlotData> onSelect = null!;
    Action openUpgrade = null!;

    /// <param name="onSelect">Called when the player taps a stall with an open offer.</param>
    /// <param name="openUpgrade">Called when the player taps a stall that the next building level unlocks.</param>
    public static FleaMarketStallLabel Build(SceneObject parent, FleaMarketStall stall, Action<FleaMarketSlotData> onSelect, Action openUpgrade)
    {
        var touchArea = AddTouchArea(parent, stall);
        var visiblePart = touchArea.AddChild("plate").PinAt(stall.IsInBackRow ? Anchor.Top : Anchor.Bottom, size: visibleSize);
        visiblePart.AddBackground(Theme.Tooltip);
        var offer = OfferItemView.Build(visiblePart);
        var locked = visiblePart.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 9, Wraps = true, LineHeightFactor = 1.05f });
        locked.FillParent(Theme.SpacingXS);

        return touchArea.Add<FleaMarketStallLabel>(label =>
        {
            label.offerView = offer;
            label.lockedText = locked;
            label.onSelect = onSelect;
            label.openUpgrade = openUpgrade;
            label.button = touchArea.Add<Button>().AddClickSound();
            label.button.Clicked.Add(label.OnTap);
        });
    }

    /// <summary>Adds an invisible area that takes taps. It reaches from the stall's label over the whole stall.</summary>
    static SceneObject AddTouchArea(SceneObject parent, FleaMarketStall stall)
    {
        var area = parent.AddChild(stall.Object.Name).SetFixedSize(visibleSize.X, TouchHeight);

        // with textures of its own, the area can move with the camera while the page fades, without being painted again
        area.Add<CachedUiLayer>(static layer => layer.StaysCachedWhileParentFades = true);
        area.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        area.Add<WorldPositionFollower>(follower =>
        {
            follower.target = stall.LabelPoint;
            follower.screenOffset = new(0, GetHeightAboveLabel(stall));
        });
        return area;
    }

    /// <summary>
    /// Returns how far the middle of the touch area is above the middle of the label. The distance is negative in the back row, where the label is above its
    /// stall.
    /// </summary>
    static float GetHeightAboveLabel(FleaMarketStall stall)
    {
        var distance = (TouchHeight - visibleSize.Y) / 2;
        return stall.IsInBackRow ? -distance : distance;
    }

    void OnTap()
    {
        if (slot is null)
            openUpgrade();
        else if (slot.IsOpen)
            onSelect(slot);
    }

    /// <param name="slotData">null for a stall that the player hasn't unlocked.</param>
    /// <param name="requiredBuildingLevel">The building level that unlocks the stall. If it is 0, a locked stall has no label.</param>
    public void ShowOfferOrLock(FleaMarketSlotData? slotData, int requiredBuildingLevel)
    {
        slot = slotData;
        offerView.Object.SetActive(slotData is not null);
        lockedText.Object.SetActive(slotData is null);

        // a stall whose offer is over has no label
        var hasLabel = slotData is null ? requiredBuildingLevel > 0 : slotData.IsOpen;
        Object.SetActive(hasLabel);
        if (slotData is null)
            ShowRequiredLevel(requiredBuildingLevel);
        else if (slotData.IsOpen)
            offerView.Fill(slotData.SellerGoods);
    }

    void ShowRequiredLevel(int buildingLevel)
    {
        var buildingName = StringTables.Get(TextTables.Buildings, "fleamarket_building_name");
        lockedText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Buildings, "building_opens_at"), buildingName, buildingLevel);
    }
}
