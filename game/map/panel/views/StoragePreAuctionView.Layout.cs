namespace Vantor;

partial class StoragePreAuctionView
{
    public static BasePreAuctionView Build(SceneObject parent) => Build<StoragePreAuctionView>(parent, static (body, view) => view.BuildUnits(body));

    /// <summary>Builds the panel for pins of the main trail. It also shows the pin's goal, its requirements and its scavenger hunt, if it has one.</summary>
    public static BasePreAuctionView BuildMainTrail(SceneObject parent) => Build<StoragePreAuctionView>(parent, static (body, view) =>
    {
        var markerRow = body.Parent!.Find("head")!.Row(null, 3, name: "trail").PinAt(new(1, 0.5f), new(190, 40), new(-68, 0));
        markerRow.Get<RowLayout>()!.Alignment = new(1, 0.5f);
        view.trail = markerRow;
        view.BuildUnits(body);
        view.scavengeHuntView = ComponentPreAuctionScavengeHuntView.Build(body);
        view.goalsView = ComponentPreAuctionGoalsView.Build(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    }, "main trail");

    void BuildUnits(SceneObject body)
    {
        var title = body.Parent!.Find("title")!.Get<Text>()!;
        title.Style = Theme.Title with { Size = 21, MinSize = 15, LineHeight = 1.05f };
        title.Rect.OffsetMax = new(trail is null ? -70 : -264, 0);
        body.Row(row =>
        {
            rarityContents = [RarityTagFactory.Build(row), RarityTagFactory.Build(row)];
            row.FlexibleSpace();
            pinLevels = PinLevels.Build(row.Row(null, 0, name: "stars").CentreChildren());
        }, Theme.SpacingXS, name: "rarities").CentreChildren();
        description = body.Text("", Theme.Label with { Size = 16 });
        discoveredItemsBar = AddProgressBar(body);
    }
}

/// <summary>Creates small tags that show a rarity with its name and its colour.</summary>
static class RarityTagFactory
{
    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    public static RarityContent Build(SceneObject parent)
    {
        var root = parent.Child("rarity").SetSize(162, 28);
        return root.Add<RarityContent>(content => content.rarityBackground = [.. rarities.Select(rarity =>
        {
            var tag = root.Child(rarity.ToString()).FillParent();
            tag.Add<BoxGraphic>(shape => shape.Style = Theme.Sign with { Fill = HelperConvertAndFormat.GetRarityColor(rarity), Border = 0 });
            tag.Text(HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true), Theme.TextOnColour(14,
                Colour.Lerp(HelperConvertAndFormat.GetRarityColor(rarity), Colour.Black, 0.45f)) with { Wraps = false }).Object.FillParent(4);
            return tag;
        })]);
    }

    /// <param name="percent">The probability of items with this rarity, in percent.</param>
    public static void SetChance(RarityContent tag, int rarity, int percent) =>
        tag.rarityBackground[rarity].GetInBranch<Text>()!.Content =
            $"{HelperCore.GetLocalizedRarity((Rarity)rarity, firstLetterUppercase: true)} {HelperConvertAndFormat.FormatPercent(percent)}";
}
