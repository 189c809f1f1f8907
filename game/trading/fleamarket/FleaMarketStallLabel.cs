namespace Vantor.FleaMarket;

/// <summary>
/// A stall's label: shows what its owner offers, or the building level that unlocks the stall. A tap selects the stall or opens the upgrade page.
/// </summary>
public sealed class FleaMarketStallLabel : Component
{
    const float TouchHeight = 200;

    static readonly Vector2 signSize = new(150, 60);

    public OfferItemView offerView = null!;
    public Text lockedText = null!;
    public Button button = null!;

    FleaMarketSlotData? slot;

    public static FleaMarketStallLabel Build(SceneObject parent, FleaMarketStall stall, Action<FleaMarketSlotData> onSelect, Action openUpgrade)
    {
        var sign = parent.AddChild(stall.Object.Name).SetSize(signSize.X, TouchHeight);
        sign.Rect!.SizeDelta = new(signSize.X, TouchHeight);

        // draws the label separately from the page while the page fades, because the label still moves with the camera during this time
        sign.Add<CachedUiLayer>(static layer => layer.StaysCachedWhileParentFades = true);
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        sign.Add<WorldPositionFollower>(follower =>
            (follower.target, follower.screenOffset) = (stall.LabelPoint, new(0, (TouchHeight - signSize.Y) / (stall.IsInBackRow ? -2 : 2))));
        var plate = sign.AddChild("plate").PinAt(new(0.5f, stall.IsInBackRow ? 1 : 0), size: signSize);
        plate.AddBackground(Theme.Tooltip);
        var offer = OfferItemView.Build(plate);
        var locked = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, MinFontSize = 9, Wraps = true, LineHeightFactor = 1.05f });
        locked.FillParent(Theme.SpacingXS);
        return sign.Add<FleaMarketStallLabel>(label =>
        {
            label.offerView = offer;
            label.lockedText = locked;
            label.button = sign.Add<Button>().AddClickSound();
            label.button.Clicked.Add(() =>
            {
                if (label.slot is null)
                    openUpgrade();
                else if (label.slot.IsOpen)
                    onSelect(label.slot);
            });
        });
    }

    /// <param name="slotData">null for a stall that the player hasn't unlocked.</param>
    /// <param name="requiredBuildingLevel">The building level that unlocks the stall. If it is 0, a locked stall has no label.</param>
    public void ShowOfferOrLock(FleaMarketSlotData? slotData, int requiredBuildingLevel)
    {
        this.slot = slotData;
        // shows the label only if the stall has an open offer, or if the player can unlock the stall with a higher building level
        Object.SetActive(slotData is { IsOpen: true } || slotData is null && requiredBuildingLevel > 0);
        offerView.Object.SetActive(slotData is not null);
        lockedText.Object.SetActive(slotData is null);
        if (slotData is { IsOpen: true })
            offerView.Fill(slotData.offer![0]);
        else if (slotData is null)
            lockedText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Buildings, "building_opens_at"),
                StringTables.Get(TextTables.Buildings, "fleamarket_building_name"), requiredBuildingLevel);
    }
}
