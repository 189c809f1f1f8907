namespace Vantor;

partial class StoragePreAuctionView
{
    public static BasePreAuctionView Build(SceneObject parent) =>
        BuildPanel<StoragePreAuctionView>(parent, static (body, view) => view.BuildStorageContent(body));

    /// <summary>
    /// Builds the panel for map pins of the main trail. It also shows the pin's goal, its requirements and its scavenger hunt, if it has one.
    /// </summary>
    public static BasePreAuctionView BuildForMainTrail(SceneObject parent) => BuildPanel<StoragePreAuctionView>(parent, static (body, view) =>
    {
        var markerRow = body.Parent!.Find("head")!.AddRow(spacing: 3, name: "trail").PinAt(Anchor.Right, size: new(190, 40), offset: new(-68, 0));
        markerRow.Get<RowLayout>()!.Alignment = new(1, 0.5f);
        view.trailMarkerRow = markerRow;
        view.BuildStorageContent(body);
        view.scavengeHuntView = ComponentPreAuctionScavengeHuntView.Build(body);
        view.goalsView = ComponentPreAuctionGoalsView.Build(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    }, "main trail");

    void BuildStorageContent(SceneObject body)
    {
        var title = body.Parent!.Find("title")!.Get<Text>()!;
        title.Style = Theme.Title with { FontSize = 21, MinFontSize = 15, LineHeightFactor = 1.05f };
        title.Rect.OffsetMax = new(trailMarkerRow is null ? -70 : -264, 0);
        body.AddRow(row =>
        {
            rarityContents = [RarityTagFactory.AddRarityTag(row), RarityTagFactory.AddRarityTag(row)];
            row.AddFlexibleSpace();
            pinLevels = PinLevels.Build(row.AddRow(spacing: 0, name: "stars").CentreChildrenVertically());
        }, Theme.SpacingXS, name: "rarities").CentreChildrenVertically();
        description = body.AddEmptyText(Theme.Label with { FontSize = 16 });
        discoveredItemsBar = AddProgressBar(body);
    }
}

/// <summary>Creates small tags that show a rarity with its name and its colour.</summary>
static class RarityTagFactory
{
    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    public static RarityContent AddRarityTag(SceneObject parent)
    {
        var root = parent.AddChild("rarity").SetSize(162, 28);
        return root.Add<RarityContent>(content => content.rarityBackground = [.. rarities.Select(rarity =>
        {
            var tag = root.AddChild(rarity.ToString()).FillParent();
            tag.Add<BoxGraphic>(shape => shape.Style = Theme.RoundSign with { FillColour = HelperConvertAndFormat.GetRarityColor(rarity), BorderWidth = 0 });
            tag.AddText(HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true), Theme.CreateTextOnColour(14,
                Colour.Lerp(HelperConvertAndFormat.GetRarityColor(rarity), Colour.Black, 0.45f)) with { Wraps = false }).FillParent(4);
            return tag;
        })]);
    }

    /// <param name="percent">The probability of items with this rarity, in percent.</param>
    public static void ShowProbability(RarityContent tag, int rarity, int percent) =>
        tag.rarityBackground[rarity].GetInBranch<Text>()!.Content =
            $"{HelperCore.GetLocalizedRarity((Rarity)rarity, firstLetterUppercase: true)} {HelperConvertAndFormat.FormatPercent(percent)}";
}
