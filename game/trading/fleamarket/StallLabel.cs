namespace Vantor.FleaMarket;

/// <summary>
/// A stall's label: shows what its owner offers, or the building level that unlocks the stall. A tap selects the stall or opens the upgrade page.
/// </summary>
public sealed class StallLabel : Component
{
    const float TouchHeight = 200;

    static readonly Vector2 size = new(150, 60);

    public OfferItemView offer = null!;
    public Text lockedText = null!;
    public Button button = null!;

    FleaMarketSlotData? slot;

    public static StallLabel Build(SceneObject parent, FleaMarketStall stall, Action<FleaMarketSlotData> onSelect, Action openUpgrade)
    {
        var sign = parent.Child(stall.Object.Name).SetSize(size.X, TouchHeight);
        sign.Rect!.SizeDelta = new(size.X, TouchHeight);
        // each label keeps its own texture while the page fades, because the labels still move with the camera then
        sign.Add<TextureLayer>(static layer => layer.FadesSeparately = true);
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        sign.Add<WorldPositionFollower>(follower =>
            (follower.target, follower.offset) = (stall.LabelPoint, new(0, (TouchHeight - size.Y) / (stall.IsInBackRow ? -2 : 2))));
        var plate = sign.Child("plate").PinAt(new(0.5f, stall.IsInBackRow ? 1 : 0), size);
        plate.AddBackground(Theme.Tip);
        var offer = OfferItemView.Build(plate);
        var locked = plate.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 9, Wraps = true, LineHeight = 1.05f });
        locked.Object.FillParent(Theme.SpacingXS);
        return sign.Add<StallLabel>(label =>
        {
            (label.offer, label.lockedText) = (offer, locked);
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
    public void Fill(FleaMarketSlotData? slot, int requiredLevel)
    {
        this.slot = slot;
        // hides the label of a stall whose offer is over
        Object.SetActive(slot is { IsOpen: true } || slot is null && requiredLevel > 0);
        offer.Object.SetActive(slot is not null);
        lockedText.Object.SetActive(slot is null);
        if (slot is { IsOpen: true })
            offer.Fill(slot.offer![0]);
        else if (slot is null)
            lockedText.Content = TextFormat.Fill(StringTables.Get(Texts.Buildings, "building_opens_at"),
                StringTables.Get(Texts.Buildings, "fleamarket_building_name"), requiredLevel);
    }
}
