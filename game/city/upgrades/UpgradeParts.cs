namespace Vantor.UI;

/// <summary>Builds parts of the pages for upgrades.</summary>
public static class UpgradeParts
{
    /// <summary>Smaller than elsewhere, because a level may have five benefits, four costs and a requirement.</summary>
    public const float BenefitHeight = 28, CostHeight = 38;

    const float BarHeight = 26;

    /// <summary>Number of improvements that fit into one line.</summary>
    const int MostTold = 2;

    /// <summary>Builds the picture of a level with its number below.</summary>
    public static BuildingLevelElement LevelElement(this SceneObject parent, float size, float labelHeight = 22)
    {
        var home = parent.Child("level").Sized(size + Theme.Wide, size + labelHeight);
        home.Rect!.SizeDelta = new(size + Theme.Wide, size + labelHeight);
        home.Child("disc").Pinned(new(0.5f, 1), new(size)).Add<Shape>(static shape => shape.Style = Theme.Disc);
        var picture = home.Picture(null, size);
        picture.Object.Pinned(new(0.5f, 1), new(size * 1.06f), new(0, size * 0.03f));
        var text = home.Text("", Theme.CardName with { Size = 16, Wraps = false });
        text.Object.Pinned(new(0.5f, 0), new(size + Theme.Wide, labelHeight));
        return home.Add<BuildingLevelElement>(element =>
        {
            element.icon = picture;
            element.text = text;
        });
    }

    /// <summary>Builds two levels with an arrow between them.</summary>
    public static (BuildingLevelElement From, BuildingLevelElement To) LevelStep(this SceneObject parent)
    {
        BuildingLevelElement from = null!, to = null!;
        parent.Row(row =>
        {
            row.Spring();
            from = row.LevelElement(72);
            var arrow = row.Icon("forward_dark", 40).Object;
            to = row.LevelElement(136);
            to.arrow = arrow;
            row.Spring();
        }, Theme.Room).Centred();
        return (from, to);
    }

    /// <summary>Builds the progress bar for minor levels, with the percentage as text.</summary>
    public static UpgradeBarController UpgradeBar(this SceneObject parent)
    {
        var home = parent.Child("small steps").Sized(height: BarHeight);
        var under = home.GlidingBar(Theme.Gold, Theme.OrangeBelow, BarHeight);
        under.Object.Filling();
        var bar = home.GlidingBar(Theme.Green, Theme.GreenBelow, BarHeight);
        bar.Object.Get<Shape>()!.Style = Theme.Bare;
        bar.Object.Filling();
        bar.effectSpeed = 12;
        var text = home.Text("", Theme.CardName with { Wraps = false });
        text.Object.Filling();
        return home.Add<UpgradeBarController>(one =>
        {
            one.fillBar = bar;
            one.underFillBar = under;
            one.percentageText = text;
        });
    }

    /// <summary>Shows the benefits of a building at one level, and the difference to a later level.</summary>
    public static void ShowRise(this BenefitBuildingView[] rows, (BuildingData Level, int Minor) from, (BuildingData Level, int Minor) to,
        bool doFeedback = false, bool hideIfZero = false)
    {
        foreach (var (type, now, later, name) in Rise(from, to))
            foreach (var row in rows)
                row.FillBenefitView(now, type, name, later - now, showIncreaseFeedback: doFeedback, hideIfZero: hideIfZero);
    }

    /// <summary>Returns the improvements as one line of text. The benefits that are special to the building come first.</summary>
    public static string TellRise((BuildingData Level, int Minor) from, (BuildingData Level, int Minor) to) =>
        string.Join("   ", Rise(from, to).Where(static one => one.Now != one.Later).Take(MostTold).Select(static one =>
            $"{BenefitBuildingView.NameOf(one.Type, one.Name)} {BenefitBuildingView.WriteGain(one.Type, one.Name is not null && one.Type == BenefitType.NW, one.Later - one.Now)}"));

    static IEnumerable<(BenefitType Type, float Now, float Later, string? Name)> Rise((BuildingData Level, int Minor) from, (BuildingData Level, int Minor) to)
    {
        var names = Containers.Get<SettingsExtraFieldBuildingBenefitsScriptable>().Data;
        foreach (var benefit in to.Level.benefitsData)
            yield return (benefit.benefitType, from.Level.GetBenefitValue(from.Minor, benefit.benefitType), to.Level.GetBenefitValue(to.Minor, benefit.benefitType),
                names.CheckHasExtraFieldBenefits(to.Level.buildingType, benefit.benefitType));
        yield return (BenefitType.NW, Worth(from), Worth(to), null);
        if (from.Level.GetIncomePerMinute(from.Minor) is not { } income || from.Level.GetCapCollectValue(from.Minor) is not { } cap
            || to.Level.GetIncomePerMinute(to.Minor) is not { } laterIncome || to.Level.GetCapCollectValue(to.Minor) is not { } laterCap)
            yield break;
        yield return (BenefitType.SC_GENERATION, income, laterIncome, null);
        yield return (BenefitType.SC_CAP, cap, laterCap, null);

        static float Worth((BuildingData Level, int Minor) point) => point.Level.networth + point.Level.GetNwFromMinorLevels(point.Minor);
    }
}
