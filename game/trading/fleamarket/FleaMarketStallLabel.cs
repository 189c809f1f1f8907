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

    /// <summary>Adds an invisible area over a stall: below the label of a stall in the back row, otherwise above it.</summary>
    static SceneObject AddTouchArea(SceneObject parent, FleaMarketStall stall)
    {
        var area = parent.AddChild(stall.Object.Name).SetFixedSize(visibleSize.X, TouchHeight);

        // draws the label separately from the page while the page fades, because the label still moves with the camera during this time
        area.Add<CachedUiLayer>(static layer => layer.StaysCachedWhileParentFades = true);
        area.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        var offsetY = (TouchHeight - visibleSize.Y) / 2;
        area.Add<WorldPositionFollower>(follower =>
        {
            follower.target = stall.LabelPoint;
            follower.screenOffset = new(0, stall.IsInBackRow ? -offsetY : offsetY);
        });
        return area;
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
        var isLocked = slotData is null;
        offerView.Object.SetActive(!isLocked);
        lockedText.Object.SetActive(isLocked);

        if (slotData is null)
        {
            Object.SetActive(requiredBuildingLevel > 0);
            lockedText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Buildings, "building_opens_at"),
                StringTables.Get(TextTables.Buildings, "fleamarket_building_name"), requiredBuildingLevel);
            return;
        }

        // a stall whose offer is over has no label
        Object.SetActive(slotData.IsOpen);
        if (slotData.IsOpen)
            offerView.Fill(slotData.offer![0]);
    }
}
