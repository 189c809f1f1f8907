namespace Vantor;

partial class StoragePreAuctionView
{
    public static BasePreAuctionView Build(SceneObject page) => Build<StoragePreAuctionView>(page, static (body, view) => view.BuildUnits(body));

    /// <summary>Builds the panel for a pin of the main trail. It also shows the pin's goal, its requirements and its scavenge hunt, if it has one.</summary>
    public static BasePreAuctionView BuildMainTrail(SceneObject page) => Build<StoragePreAuctionView>(page, static (body, view) =>
    {
        var stops = body.Parent!.Find("head")!.Row(null, 3, name: "trail").PinAt(new(1, 0.5f), new(190, 40), new(-68, 0));
        stops.Get<RowLayout>()!.Alignment = new(1, 0.5f);
        view.trail = stops;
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

/// <summary>Builds small tags that show a rarity by name and colour.</summary>
static class RarityTagFactory
{
    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    public static RarityContent Build(SceneObject row)
    {
        var home = row.Child("rarity").SetSize(162, 28);
        return home.Add<RarityContent>(content => content.rarityBackground = [.. rarities.Select(rarity =>
        {
            var tag = home.Child(rarity.ToString()).FillParent();
            tag.Add<BoxGraphic>(shape => shape.Style = Theme.Sign with { Fill = HelperConvertAndFormat.GetRarityColor(rarity), Border = 0 });
            tag.Text(HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true), Theme.TextOnColour(14,
                Colour.Lerp(HelperConvertAndFormat.GetRarityColor(rarity), Colour.Black, 0.45f)) with { Wraps = false }).Object.FillParent(4);
            return tag;
        })]);
    }

    /// <param name="percent">Probability of items of this rarity.</param>
    public static void SetChance(RarityContent tag, int rarity, int percent) =>
        tag.rarityBackground[rarity].GetInBranch<Text>()!.Content =
            $"{HelperCore.GetLocalizedRarity((Rarity)rarity, firstLetterUppercase: true)} {HelperConvertAndFormat.FormatPercent(percent)}";
}
