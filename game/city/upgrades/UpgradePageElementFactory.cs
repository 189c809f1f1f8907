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
        var width = size + Theme.SpacingL;
        var root = parent.AddChild("level").SetFixedSize(width, height: size + labelHeight);

        root.AddChild("disc").PinAt(Anchor.Top, size: new(size)).Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);

        // the building extends beyond the disc by 3 % on all sides
        var picture = root.AddEmptyPicture(size);
        picture.PinAt(Anchor.Top, size: new(size * 1.06f), offset: new(0, size * 0.03f));

        var text = root.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
        text.PinAt(Anchor.Bottom, size: new(width, labelHeight));

        return root.Add<BuildingLevelElement>(element =>
        {
            element.icon = picture;
            element.text = text;
        });
    }

    /// <summary>Adds pictures of two levels of a building, with an arrow between them.</summary>
    public static (BuildingLevelElement From, BuildingLevelElement To) AddLevelComparison(this SceneObject parent)
    {
        var row = parent.AddRow(spacing: Theme.SpacingM).CentreChildrenVertically();
        row.AddFlexibleSpace();
        var from = row.AddLevelPicture(size: 72);
        var arrow = row.AddIcon("forward_dark", 40).Object;
        var to = row.AddLevelPicture(size: 136);
        row.AddFlexibleSpace();

        // the second picture hides the arrow together with itself
        to.arrow = arrow;
        return (from, to);
    }

    /// <summary>Builds a bar that shows which percentage of the minor levels, the small upgrades within a building level, the player has bought.</summary>
    public static UpgradeBarController AddUpgradeProgressBar(this SceneObject parent)
    {
        var root = parent.AddChild("minor level progress").SetSize(height: BarHeight);

        // the golden bar shows a new minor level immediately
        var fastBar = root.AddAnimatedProgressBar(Theme.Gold, Theme.OrangeBottom, BarHeight);
        fastBar.FillParent();

        // the green bar follows slowly. It lies over the golden one, so its empty part is transparent
        var slowBar = root.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom, BarHeight);
        slowBar.Object.Get<BoxGraphic>()!.Style = Theme.Transparent;
        slowBar.FillParent();
        slowBar.effectSpeed = 12;

        var text = root.AddEmptyText(Theme.CardName with { Wraps = false });
        text.FillParent();
        return root.Add<UpgradeBarController>(controller =>
        {
            controller.fillBar = slowBar;
            controller.underFillBar = fastBar;
            controller.percentageText = text;
        });
    }

    /// <summary>Shows the benefits of a building at one level, and the difference to a later level.</summary>
    /// <param name="doFeedback">True to animate the rows, because the player has just bought a level.</param>
    /// <param name="hideIfZero">True to hide benefits that the building doesn't have.</param>
    public static void ShowImprovements(this BenefitBuildingView[] rows, (BuildingData Level, int MinorLevel) from, (BuildingData Level, int MinorLevel) to,
        bool doFeedback = false, bool hideIfZero = false)
    {
        foreach (var (type, oldValue, newValue, specialName) in GetImprovements(from, to))
            foreach (var row in rows)
                row.FillBenefitView(oldValue, type, specialName, newValue - oldValue, showIncreaseFeedback: doFeedback, hideIfZero: hideIfZero);
    }

    /// <summary>Returns the improvements as one line of text. The benefits that are special to the building come first.</summary>
    public static string GetImprovementText((BuildingData Level, int MinorLevel) from, (BuildingData Level, int MinorLevel) to)
    {
        var improvements = GetImprovements(from, to).Where(static benefit => benefit.OldValue != benefit.NewValue);
        return string.Join("   ", improvements.Take(MaxImprovements).Select(FormatImprovement));
    }

    static string FormatImprovement((BenefitType Type, float OldValue, float NewValue, string? SpecialName) benefit)
    {
        var name = BenefitBuildingView.GetBenefitName(benefit.Type, benefit.SpecialName);
        var isSpecialNetworth = benefit.Type == BenefitType.NW && benefit.SpecialName is not null;
        return $"{name} {BenefitBuildingView.FormatIncrease(benefit.Type, isSpecialNetworth, benefit.NewValue - benefit.OldValue)}";
    }

    /// <summary>Returns all benefits of a building with their values at two levels. Some buildings have a special name for a benefit.</summary>
    static IEnumerable<(BenefitType Type, float OldValue, float NewValue, string? SpecialName)> GetImprovements(
        (BuildingData Level, int MinorLevel) from, (BuildingData Level, int MinorLevel) to)
    {
        var specialNames = GameData.Get<SettingsExtraFieldBuildingBenefitsScriptable>().Data;
        foreach (var benefit in to.Level.benefitsData)
        {
            var type = benefit.benefitType;
            var oldValue = from.Level.GetBenefitValue(from.MinorLevel, type);
            var newValue = to.Level.GetBenefitValue(to.MinorLevel, type);
            var specialName = specialNames.CheckHasExtraFieldBenefits(to.Level.buildingType, type);
            yield return (type, oldValue, newValue, specialName);
        }

        // all buildings have a net worth
        yield return (BenefitType.NW, GetNetworth(from), GetNetworth(to), SpecialName: null);

        // some buildings also produce an income, up to a maximum
        var hasIncome = from.Level.HasCollect() && to.Level.HasCollect();
        if (!hasIncome)
            yield break;

        var oldIncome = from.Level.GetIncomePerMinute(from.MinorLevel)!.Value;
        var newIncome = to.Level.GetIncomePerMinute(to.MinorLevel)!.Value;
        yield return (BenefitType.SC_GENERATION, oldIncome, newIncome, SpecialName: null);

        var oldMaxIncome = from.Level.GetCapCollectValue(from.MinorLevel)!.Value;
        var newMaxIncome = to.Level.GetCapCollectValue(to.MinorLevel)!.Value;
        yield return (BenefitType.SC_CAP, oldMaxIncome, newMaxIncome, SpecialName: null);
    }

    static float GetNetworth((BuildingData Level, int MinorLevel) state) => state.Level.networth + state.Level.GetNwFromMinorLevels(state.MinorLevel);
}
