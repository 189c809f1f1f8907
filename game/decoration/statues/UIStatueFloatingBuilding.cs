namespace Vantor;

/// <summary>Shows a monument's name and net worth to players who visit the city of another player.</summary>
public class UIStatueFloatingBuilding : UIBaseFloatingBuilding
{
    const string NETWORT_VALUE_FORMAT = "<size=+1><sprite=5></size><sprite=6> {0}";

    const float PanelWidth = 400, SecondsUntilClose = 3;

    public Text statueName = null!, networthValue = null!;

    /// <summary>The text that says that the monument isn't complete yet.</summary>
    public SceneObject brokenView = null!;

    /// <summary>Builds a card that appears above a monument, and disappears again after some seconds.</summary>
    public static UIStatueFloatingBuilding Build(StatueBuildingView statue)
    {
        var sign = FloatingSignCanvas.AddSign(statue.Object, statue.modelComponent?.height ?? 8, width: PanelWidth + 2 * Theme.SpacingXS);
        var card = sign.AddColumn(spacing: Theme.SpacingXS, padding: new(20), name: "about").PinAt(Anchor.Bottom, size: new(PanelWidth, 130));

        var nameText = card.AddEmptyText(Theme.TextOnGlass with { FontSize = 24, Align = TextAlign.Centre });
        var networthText = card.AddEmptyText(Theme.TextOnGlass with { FontSize = 24, Align = TextAlign.Centre });
        var incompleteText = card.AddText(DecorationTexts.GetLocalizedText("monument_grows"),
            Theme.TextOnGlass with { FontSize = 18, Align = TextAlign.Centre });

        card.Add<AutoSize>(static size => size.FitsHeightToContent = true);
        card.AddBackground(Theme.Pill with { CornerRadius = 26 });

        return card.Add<UIStatueFloatingBuilding>(floating =>
        {
            floating.buildingView = statue;
            floating.timeAutoClose = SecondsUntilClose;
            floating.floatingTransition = card.AddScaleAndFadeTransition();
            floating.statueName = nameText;
            floating.networthValue = networthText;
            floating.brokenView = incompleteText.Object;
        });
    }

    public override void OpenFloating()
    {
        base.OpenFloating();

        var monument = (StatueBuildingView)buildingView;
        if (monument.GetBuildingStatueType() == CollectionType.BIG_5)
            ShowTexts(monument);
    }

    /// <summary>Shows the monument's name, its net worth, and a remark if it is incomplete.</summary>
    void ShowTexts(StatueBuildingView monument)
    {
        statueName.Content = monument.GetBuildingLocalizedName();
        var networth = Array.Find(monument.GetRewards(), static reward => reward.rewardSubType == CurrencyType.NET_WORTH);
        networthValue.Content = networth is null ? "" : string.Format(NETWORT_VALUE_FORMAT, HelperConvertAndFormat.FormatNumber(networth.value));

        var isIncomplete = monument.GetBuildingStatus() == BuildingStatus.BROKEN;
        brokenView.SetActive(isIncomplete);
    }
}
