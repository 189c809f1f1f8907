namespace Vantor.UI;

/// <summary>Builds parts of the pages for upgrades.</summary>
public static class UpgradePageElementFactory
{
    /// <summary>Height of a row with a benefit. A page must have space for five of them.</summary>
    public const float BenefitRowHeight = 28;

    /// <summary>Height of a row with a cost or a requirement. A page must have space for five of them.</summary>
    public const float CostRowHeight = 38;

    const float BarHeight = 26;

    /// <summary>Number of improvements that fit into one line.</summary>
    const int MaxImprovements = 2;

    /// <summary>Builds the picture of a level with its number below.</summary>
    public static BuildingLevelElement AddLevelPicture(this SceneObject parent, float size, float labelHeight = 22)
    {
        var root = parent.AddChild("level").SetSize(size + Theme.SpacingL, size + labelHeight);
        root.Rect!.SizeDelta = new(size + Theme.SpacingL, size + labelHeight);
        root.AddChild("disc").PinAt(Anchor.Top, size: new(size)).Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);
        var picture = root.AddEmptyPicture(size);
        picture.PinAt(Anchor.Top, size: new(size * 1.06f), offset: new(0, size * 0.03f));
        var text = root.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
        text.PinAt(Anchor.Bottom, size: new(size + Theme.SpacingL, labelHeight));
        return root.Add<BuildingLevelElement>(element =>
        {
            element.icon = picture;
            element.text = text;
        });
    }

    /// <summary>Adds pictures of two levels of a building, with an arrow between them.</summary>
    public static (BuildingLevelElement From, BuildingLevelElement To) AddLevelComparison(this SceneObject parent)
    {
        BuildingLevelElement from = null!, to = null!;
        parent.AddRow(row =>
        {
            row.AddFlexibleSpace();
            from = row.AddLevelPicture(72);
            var arrow = row.AddIcon("forward_dark", 40).Object;
            to = row.AddLevelPicture(136);
            to.arrow = arrow;
            row.AddFlexibleSpace();
        }, Theme.SpacingM).CentreChildrenVertically();
        return (from, to);
    }

    /// <summary>Builds a bar that shows which percentage of the minor levels, the small upgrades within a building level, the player has bought.</summary>
    public static UpgradeBarController AddUpgradeProgressBar(this SceneObject parent)
    {
        var root = parent.AddChild("small steps").SetSize(height: BarHeight);
        var under = root.AddAnimatedProgressBar(Theme.Gold, Theme.OrangeBottom, BarHeight);
        under.FillParent();
        var bar = root.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom, BarHeight);
        bar.Object.Get<BoxGraphic>()!.Style = Theme.Transparent;
        bar.FillParent();
        bar.effectSpeed = 12;
        var text = root.AddEmptyText(Theme.CardName with { Wraps = false });
        text.FillParent();
        return root.Add<UpgradeBarController>(one =>
        {
            one.fillBar = bar;
            one.underFillBar = under;
            one.percentageText = text;
        });
    }

    /// <summary>Shows the benefits of a building at one level, and the difference to a later level.</summary>
    public static void ShowImprovements(this BenefitBuildingView[] rows, (BuildingData Level, int MinorLevel) from, (BuildingData Level, int MinorLevel) to,
        bool doFeedback = false, bool hideIfZero = false)
    {
        foreach (var (type, now, later, name) in GetImprovements(from, to))
            foreach (var row in rows)
                row.FillBenefitView(now, type, name, later - now, showIncreaseFeedback: doFeedback, hideIfZero: hideIfZero);
    }

    /// <summary>Returns the improvements as one line of text. The benefits that are special to the building come first.</summary>
    public static string GetImprovementText((BuildingData Level, int MinorLevel) from, (BuildingData Level, int MinorLevel) to) =>
        string.Join("   ", GetImprovements(from, to).Where(static one => one.Now != one.Later).Take(MaxImprovements).Select(static one =>
            $"{BenefitBuildingView.GetBenefitName(one.Type, one.Name)} "
            + BenefitBuildingView.FormatIncrease(one.Type, one.Name is not null && one.Type == BenefitType.NW, one.Later - one.Now)));

    static IEnumerable<(BenefitType Type, float Now, float Later, string? Name)> GetImprovements((BuildingData Level, int MinorLevel) from,
        (BuildingData Level, int MinorLevel) to)
    {
        var names = GameData.Get<SettingsExtraFieldBuildingBenefitsScriptable>().Data;
        foreach (var benefit in to.Level.benefitsData)
            yield return (benefit.benefitType, from.Level.GetBenefitValue(from.MinorLevel, benefit.benefitType),
                to.Level.GetBenefitValue(to.MinorLevel, benefit.benefitType),
                names.CheckHasExtraFieldBenefits(to.Level.buildingType, benefit.benefitType));
        yield return (BenefitType.NW, Worth(from), Worth(to), null);
        if (from.Level.GetIncomePerMinute(from.MinorLevel) is not { } income || from.Level.GetCapCollectValue(from.MinorLevel) is not { } cap
            || to.Level.GetIncomePerMinute(to.MinorLevel) is not { } laterIncome || to.Level.GetCapCollectValue(to.MinorLevel) is not { } laterCap)
            yield break;
        yield return (BenefitType.SC_GENERATION, income, laterIncome, null);
        yield return (BenefitType.SC_CAP, cap, laterCap, null);

        static float Worth((BuildingData Level, int MinorLevel) state) => state.Level.networth + state.Level.GetNwFromMinorLevels(state.MinorLevel);
    }
}
