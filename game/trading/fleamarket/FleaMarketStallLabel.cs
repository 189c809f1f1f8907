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
        sign.Add<TextureLayer>(static layer => layer.KeepsOwnTextureInFadingGroup = true);
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        sign.Add<WorldPositionFollower>(follower =>
            (follower.target, follower.screenOffset) = (stall.LabelPoint, new(0, (TouchHeight - signSize.Y) / (stall.IsInBackRow ? -2 : 2))));
        var plate = sign.AddChild("plate").PinAt(new(0.5f, stall.IsInBackRow ? 1 : 0), signSize);
        plate.AddBackground(Theme.Tooltip);
        var offer = OfferItemView.Build(plate);
        var locked = plate.AddText("", Theme.TextOnGlass with { FontSize = 15, MinFontSize = 9, Wraps = true, LineHeightFactor = 1.05f });
        locked.Object.FillParent(Theme.SpacingXS);
        return sign.Add<FleaMarketStallLabel>(label =>
        {
            (label.offerView, label.lockedText) = (offer, locked);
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

    /// <param name="slot">null for a stall that the player hasn't unlocked.</param>
    /// <param name="requiredLevel">The building level that unlocks the stall. If it is 0, a locked stall has no label.</param>
    public void ShowStall(FleaMarketSlotData? slot, int requiredLevel)
    {
        this.slot = slot;
        // hides the label of a stall whose offer is over
        Object.SetActive(slot is { IsOpen: true } || slot is null && requiredLevel > 0);
        offerView.Object.SetActive(slot is not null);
        lockedText.Object.SetActive(slot is null);
        if (slot is { IsOpen: true })
            offerView.Fill(slot.offer![0]);
        else if (slot is null)
            lockedText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Buildings, "building_opens_at"),
                StringTables.Get(TextTables.Buildings, "fleamarket_building_name"), requiredLevel);
    }
}
