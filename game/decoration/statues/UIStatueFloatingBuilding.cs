namespace Vantor;

/// <summary>Shows a monument's name and net worth to players who visit the city of another player.</summary>
public class UIStatueFloatingBuilding : UIBaseFloatingBuilding
{
    const string NETWORT_VALUE_FORMAT = "<size=+1><sprite=5></size><sprite=6> {0}";

    const float PanelWidth = 400;

    public Text statueName = null!, networthValue = null!;

    /// <summary>The text that says that the monument isn't complete yet.</summary>
    public SceneObject brokenView = null!;

    public static UIStatueFloatingBuilding Build(StatueBuildingView statue)
    {
        Text name = null!, networth = null!, incomplete = null!;
        var card = FloatingSignCanvas.AddSign(statue.Object, statue.modelComponent?.height ?? 8, width: PanelWidth + 2 * Theme.SpacingXS).AddColumn(column =>
        {
            name = column.AddEmptyText(Theme.TextOnGlass with { FontSize = 24, Align = TextAlign.Centre });
            networth = column.AddEmptyText(Theme.TextOnGlass with { FontSize = 24, Align = TextAlign.Centre });
            incomplete = column.AddText(DecorationTexts.GetLocalizedText("monument_grows"), Theme.TextOnGlass with { FontSize = 18, Align = TextAlign.Centre });
        }, Theme.SpacingXS, new(20), "about").PinAt(Anchor.Bottom, size: new(PanelWidth, 130));
        card.Add<AutoSize>(static size => size.FitsHeightToContent = true);
        card.AddBackground(Theme.Pill with { CornerRadius = 26 });
        return card.Add<UIStatueFloatingBuilding>(floating =>
        {
            floating.buildingView = statue;
            floating.timeAutoClose = 3;
            floating.floatingTransition = card.AddScaleAndFadeTransition();
            floating.statueName = name;
            floating.networthValue = networth;
            floating.brokenView = incomplete.Object;
        });
    }

    public override void OpenFloating()
    {
        base.OpenFloating();
        if (((StatueBuildingView)buildingView).GetBuildingStatueType() != CollectionType.BIG_5)
            return;

        statueName.Content = buildingView.GetBuildingLocalizedName();
        networthValue.Content = Array.Find(buildingView.GetRewards(), static reward => reward.rewardSubType == CurrencyType.NET_WORTH) is { } worth
            ? string.Format(NETWORT_VALUE_FORMAT, HelperConvertAndFormat.FormatNumber(worth.value)) : "";
        brokenView.SetActive(buildingView.GetBuildingStatus() == BuildingStatus.BROKEN);
    }
}
