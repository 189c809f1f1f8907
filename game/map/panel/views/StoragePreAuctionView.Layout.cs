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
        // makes room for a title with two lines, and for what is beside it. The title is a part of each panel
        var title = body.Parent!.Find("title")!.Get<Text>()!;
        var rightMargin = trailMarkerRow is null ? CloseButtonSpace : CloseButtonAndMarkersSpace;
        title.Style = Theme.Title with { FontSize = 21, MinFontSize = 15, LineHeightFactor = 1.05f };
        title.Rect.OffsetMax = new(-rightMargin, 0);

        var rarityRow = body.AddRow(spacing: Theme.SpacingXS, name: "rarities").CentreChildrenVertically();

        // the panel shows one or two rarities, depending on the investment type
        rarityContents = [RarityTagFactory.AddRarityTag(rarityRow), RarityTagFactory.AddRarityTag(rarityRow)];
        rarityRow.AddFlexibleSpace();
        pinLevels = PinLevels.Build(rarityRow.AddRow(spacing: 0, name: "stars").CentreChildrenVertically());
        description = body.AddEmptyText(Theme.Label with { FontSize = 16 });
        discoveredItemsBar = AddProgressBar(body);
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
        return root.Add<RarityContent>(content => content.rarityBackground = [.. rarities.Select(rarity => BuildFace(root, rarity))]);
    }

    /// <summary>Builds what a tag shows for one rarity: its name on a background with its colour.</summary>
    static SceneObject BuildFace(SceneObject tag, Rarity rarity)
    {
        var colour = HelperConvertAndFormat.GetRarityColor(rarity);
        var outlineColour = Colour.Lerp(colour, Colour.Black, 0.45f);
        var face = tag.AddChild(rarity.ToString()).FillParent();
        face.Add<BoxGraphic>(shape => shape.Style = Theme.RoundSign with { FillColour = colour, BorderWidth = 0 });
        face.AddText(HelperCore.GetLocalizedRarity(rarity, firstLetterUppercase: true), Theme.CreateTextOnColour(14, outlineColour) with { Wraps = false })
            .FillParent(4);
        return face;
    }

    /// <summary>Adds the probability of a rarity to its name on a tag.</summary>
    /// <param name="percent">The probability of items with this rarity, in percent.</param>
    public static void ShowProbability(RarityContent tag, int rarity, int percent)
    {
        var text = tag.rarityBackground[rarity].GetInBranch<Text>()!;
        var rarityName = HelperCore.GetLocalizedRarity((Rarity)rarity, firstLetterUppercase: true);
        text.Content = $"{rarityName} {HelperConvertAndFormat.FormatPercent(percent)}";
    }
}
