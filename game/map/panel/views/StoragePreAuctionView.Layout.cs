namespace Vantor;

partial class StoragePreAuctionView
{
    /// <summary>The space at the right of the title: for the close button alone, or for the close button and the trail markers.</summary>
    const float CloseButtonSpace = 70, CloseButtonAndMarkersSpace = 264;

    public static BasePreAuctionView Build(SceneObject parent) =>
        BuildPanel<StoragePreAuctionView>(parent, static (body, view) => view.BuildStorageContent(body));

    /// <summary>
    /// Builds the panel for map pins of the main trail. It also shows the pin's goal, its requirements and its scavenger hunt, if it has one.
    /// </summary>
    public static BasePreAuctionView BuildForMainTrail(SceneObject parent) => BuildPanel<StoragePreAuctionView>(parent, static (body, view) =>
    {
        view.trailMarkerRow = AddTrailMarkerRow(body.Parent!.Find("head")!);
        view.BuildStorageContent(body);
        view.scavengeHuntView = ComponentPreAuctionScavengeHuntView.Build(body);
        view.goalsView = ComponentPreAuctionGoalsView.Build(body);
        view.requirementsView = ComponentPreAuctionUnlockRequirements.Build(body);
    }, "main trail");

    static SceneObject AddTrailMarkerRow(SceneObject panelHead)
    {
        var row = panelHead.AddRow(spacing: 3, name: "trail").PinAt(Anchor.Right, size: new(190, 40), offset: new(-68, 0));
        row.Get<RowLayout>()!.Alignment = new(1, 0.5f);
        return row;
    }

    void BuildStorageContent(SceneObject body)
    {
        MakeRoomForLongTitle(panel: body.Parent!);

        // the panel shows one or two rarities, depending on the investment type
        var rarityRow = body.AddRow(spacing: Theme.SpacingXS, name: "rarities").CentreChildrenVertically();
        rarityContents = [RarityTagFactory.AddRarityTag(rarityRow), RarityTagFactory.AddRarityTag(rarityRow)];
        rarityRow.AddFlexibleSpace();
        pinLevels = PinLevels.Build(rarityRow.AddRow(spacing: 0, name: "stars").CentreChildrenVertically());
        description = body.AddEmptyText(Theme.Label with { FontSize = 16 });
        discoveredItemsBar = AddProgressBar(body);
    }

    /// <summary>Gives the panel's title a smaller font, because it has two lines, and ends it before the buttons and markers at its right.</summary>
    void MakeRoomForLongTitle(SceneObject panel)
    {
        var title = panel.Find("title")!.Get<Text>()!;
        title.Style = Theme.Title with { FontSize = 21, MinFontSize = 15, LineHeightFactor = 1.05f };
        var rightMargin = trailMarkerRow is null ? CloseButtonSpace : CloseButtonAndMarkersSpace;
        title.Rect.OffsetMax = new(-rightMargin, 0);
    }
}

/// <summary>Creates small tags that show a rarity with its name and its colour.</summary>
static class RarityTagFactory
{
    static readonly Rarity[] rarities = [Rarity.COMMON, Rarity.UNCOMMON, Rarity.RARE, Rarity.EPIC, Rarity.LEGENDARY];

    /// <summary>Adds a tag that can show each rarity.</summary>
    public static RarityContent AddRarityTag(SceneObject parent)
    {
        var root = parent.AddChild("rarity").SetSize(162, 28);
        return root.Add<RarityContent>(content => content.rarityBackground = [.. rarities.Select(rarity => BuildRarityName(root, rarity))]);
    }

    /// <summary>Builds the name of one rarity on a background with the rarity's colour.</summary>
    static SceneObject BuildRarityName(SceneObject tag, Rarity rarity)
    {
        var colour = HelperConvertAndFormat.GetRarityColor(rarity);
        var background = tag.AddChild(rarity.ToString()).FillParent();
        background.Add<BoxGraphic>(shape => shape.Style = Theme.RoundSign with { FillColour = colour, BorderWidth = 0 });

        var darkerColour = Colour.Lerp(colour, Colour.Black, 0.45f);
        var textStyle = Theme.CreateTextOnColour(14, outlineColour: darkerColour) with { Wraps = false };
        background.AddText(HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true), textStyle).FillParent(4);
        return background;
    }

    /// <summary>Shows a rarity on a tag, with the probability that an auction contains an item of this rarity.</summary>
    public static void ShowRarityWithProbability(RarityContent tag, Rarity rarity, int percent)
    {
        tag.Fill((int)rarity);
        var text = tag.rarityBackground[(int)rarity].GetInBranch<Text>()!;
        var rarityName = HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true);
        text.Content = $"{rarityName} {HelperConvertAndFormat.FormatPercent(percent)}";
    }
}
