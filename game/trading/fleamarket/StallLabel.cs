namespace Vantor.FleaMarket;

/// <summary>
/// A stall's label: shows what its owner offers today, or the building level that opens the stall. A tap selects the stall, or opens the upgrade page.
/// </summary>
public sealed class StallLabel : Component
{
    const float TouchHeight = 200;

    static readonly Vector2 size = new(150, 60);

    public OfferItemView offer = null!;
    public Text lockedText = null!;
    public Button button = null!;

    FleaMarketSlotData? slot;

    public static StallLabel Build(SceneObject page, FleaMarketStall stall, Action<FleaMarketSlotData> step, Action openUpgrade)
    {
        var sign = page.Child(stall.Object.Name).SetSize(size.X, TouchHeight);
        sign.Rect!.SizeDelta = new(size.X, TouchHeight);
        // the labels still move with the camera while they fade
        sign.Add<TextureLayer>(static layer => layer.FadesSeparately = true);
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        sign.Add<WorldPositionFollower>(pin => (pin.target, pin.offset) = (stall.LabelPoint, new(0, (TouchHeight - size.Y) / (stall.IsInBackRow ? -2 : 2))));
        var plate = sign.Child("plate").PinAt(new(0.5f, stall.IsInBackRow ? 1 : 0), size);
        plate.AddBackground(Theme.Tip);
        var offer = OfferItemView.Build(plate);
        var locked = plate.Text("", Theme.TextOnGlass with { Size = 15, MinSize = 9, Wraps = true, LineHeight = 1.05f });
        locked.Object.FillParent(Theme.SpacingXS);
        return sign.Add<StallLabel>(one =>
        {
            (one.offer, one.lockedText) = (offer, locked);
            one.button = sign.Add<Button>().AddClickSound();
            one.button.Clicked.Add(() =>
            {
                if (one.slot is null)
                    openUpgrade();
                else if (one.slot.IsOpen)
                    step(one.slot);
            });
        });
    }

    /// <param name="slot">null for a stall that isn't open yet.</param>
    /// <param name="level">The building level that opens the stall; 0 hides the label of a closed stall.</param>
    public void Fill(FleaMarketSlotData? slot, int level)
    {
        this.slot = slot;
        // a stall whose offer is over needs no label
        Object.SetActive(slot is { IsOpen: true } || slot is null && level > 0);
        offer.Object.SetActive(slot is not null);
        lockedText.Object.SetActive(slot is null);
        if (slot is { IsOpen: true })
            offer.Fill(slot.offer![0]);
        else if (slot is null)
            lockedText.Content = TextFormat.Fill(StringTables.Get(Texts.Buildings, "building_opens_at"),
                StringTables.Get(Texts.Buildings, "fleamarket_building_name"), level);
    }
}
