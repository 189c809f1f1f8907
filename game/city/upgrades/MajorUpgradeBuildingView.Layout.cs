using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class MajorUpgradeBuildingView
{
    public UIPage buildPage = null!;
    public UpgradeBuildingView upgradeBuildingView = null!;
    public BaseTransition upgradeTransition = null!;
    public BuildingLevelElement currentLevelElement = null!, nextLevelElement = null!, maxLevelElement = null!;
    public SceneObject progressContent = null!, requestsContent = null!, contentMaximumUpgrade = null!;
    public SceneObject readyToUpgradeBar = null!, upgradingBar = null!;
    public BenefitBuildingView[] benefitBuildingViews = [];
    public CostBuildingView[] costBuildingViews = [];
    public RequirementBuildingView[] requirementBuildingViews = [];

    // parts of the page that are shown before the upgrade starts
    public SceneObject contentUpgradeButtons = null!, upgradeTimeObj = null!;
    public TimerUI upgradeTime = null!;
    public CostButtonUI upgradeCostBt = null!;
    public Text requirementBtText = null!;
    public BaseTransition costBtTransition = null!, completeBtTransition = null!, requirementBtTransition = null!, continueBtTransition = null!;

    // parts of the page that are shown while the upgrade is running
    public SceneObject contentUpgradingButtons = null!;
    public Text upgradingText = null!;
    public TimerUI upgradingTime = null!;
    public CostButtonUI hurryUpBt = null!;
    public AdButton adWatchButton = null!;
    public BaseTransition hurryUpBtTransition = null!, adButtonTransition = null!, readyBtTransition = null!;

    internal void BuildContent(UpgradeBuildingView popup)
    {
        upgradeBuildingView = popup;
        Object.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;

        // the upper part compares two levels, or shows only the highest one. Below it is the state of the upgrade
        progressContent = Object.AddColumn(levels => (currentLevelElement, nextLevelElement) = levels.AddLevelComparison());
        contentMaximumUpgrade = Object.AddColumn(AddMaximumLevel);
        (readyToUpgradeBar, _) = AddStatusBar("ready_to_rise", Theme.PassedStop);
        (upgradingBar, upgradingText) = AddStatusBar("builders_at_work", Theme.ReachedStop);

        // the middle part lists what the next level improves, and what it costs and requires
        benefitBuildingViews = Object.AddBenefitRows(UpgradeBuildingView.ContentWidth, height: UpgradePageElementFactory.BenefitRowHeight);
        requestsContent = Object.AddColumn(requests =>
        {
            costBuildingViews = requests.AddCostRows(UpgradeBuildingView.ContentWidth, height: UpgradePageElementFactory.CostRowHeight);
            requirementBuildingViews = requests.AddRequirementRows(UpgradeBuildingView.ContentWidth, height: UpgradePageElementFactory.CostRowHeight);
        }, Theme.SpacingXS);

        Object.AddColumn(AddButtons);
        upgradeTransition = BuildingMenuPartFactory.AddCollapsingFade(Object);
    }

    void AddMaximumLevel(SceneObject column)
    {
        column.AddRow(row =>
        {
            row.AddFlexibleSpace();
            maxLevelElement = row.AddLevelPicture(132);
            row.AddFlexibleSpace();
        });
        column.AddText(GetCityText("highest_level"), Theme.Heading with { Align = TextAlign.Centre });
    }

    /// <summary>Builds a coloured bar that shows the state of the upgrade.</summary>
    (SceneObject Bar, Text Text) AddStatusBar(string key, BoxStyle style)
    {
        var bar = Object.AddChild(key).SetSize(height: 28);
        bar.Add<BoxGraphic>(shape => shape.Style = style with { ShadowWidth = 0, EdgeHeight = 0 });
        var text = bar.AddText(GetCityText(key), Theme.CreateTextOnColour(16, style.EdgeColour) with { Wraps = false });
        text.FillParent();
        return (bar, text);
    }

    void AddButtons(SceneObject column)
    {
        contentUpgradingButtons = column.AddColumn(AddHurryUpControls);
        contentUpgradeButtons = column.AddRow(AddUpgradeControls).CentreChildrenVertically();
        readyBtTransition = AddFadingButton(column, ButtonStyle.Accent, GetCityText("show_new_level"), DoCompleteUpgradeBuilding);
        continueBtTransition = AddFadingButton(column, ButtonStyle.Primary, GetCityText("fine"), () => upgradeBuildingView.Close());
    }

    /// <summary>Adds the duration of the upgrade, and three parts of which only one is shown: two buttons to start it, or why it can't start.</summary>
    void AddUpgradeControls(SceneObject row)
    {
        upgradeTime = row.AddTimer(width: 118);
        upgradeTimeObj = upgradeTime.Object;

        upgradeCostBt = row.AddCostButton("", name: "buy missing parts");
        upgradeCostBt.Object.SetSize(grow: 1);
        upgradeCostBt.buttonUI.textButton!.Localize(GetCityText("upgrade_missing"));
        costBtTransition = BuildingMenuPartFactory.AddCollapsingFade(upgradeCostBt.Object);

        // this button appears where the player has just tapped another upgrade button, so it ignores accidental taps at first
        completeBtTransition = AddFadingButton(row, ButtonStyle.Primary, new(TextTables.Common, "upgrade_button"), () => DoUpgrade(boughtHc: false));
        completeBtTransition.Object.Get<ButtonUI>()!.AddAccidentalTapGuard();
        requirementBtTransition = BuildingMenuPartFactory.AddCollapsingFade(AddRequirement(row));
    }

    /// <summary>Adds the remaining time of a running upgrade, and the buttons that shorten it.</summary>
    void AddHurryUpControls(SceneObject column)
    {
        column.AddRow(row =>
        {
            row.AddFlexibleSpace();
            upgradingTime = row.AddTimer();
            row.AddFlexibleSpace();
        }, name: "time left");
        column.AddRow(row =>
        {
            hurryUpBt = row.AddCostButton("", name: "hurry up");
            hurryUpBt.Object.SetSize(grow: 1);
            hurryUpBtTransition = BuildingMenuPartFactory.AddCollapsingFade(hurryUpBt.Object);

            adWatchButton = row.AddAdButton("", "CityBuilding~HurryUpUpgrade");
            adWatchButton.Object.SetSize(grow: 1);
            adButtonTransition = BuildingMenuPartFactory.AddCollapsingFade(adWatchButton.Object);
        });
    }

    /// <summary>Adds the text that says why the upgrade can't start.</summary>
    SceneObject AddRequirement(SceneObject parent)
    {
        var requirement = parent.AddRow(row =>
        {
            row.AddIcon("lock", 32);
            requirementBtText = row.AddEmptyText(Theme.CardName with { FontSize = 17, Align = TextAlign.Left });
            requirementBtText.Object.SetSize(grow: 1);
        }, Theme.SpacingS, new Insets(Theme.SpacingM, 0), "requirement").CentreChildrenVertically().SetSize(height: Theme.ButtonHeight, grow: 1);
        requirement.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        return requirement;
    }

    static BaseTransition AddFadingButton(SceneObject column, ButtonStyle style, LocalizedText label, Action action) =>
        BuildingMenuPartFactory.AddCollapsingFade(column.AddActionButton(style, label, action).PressOnEnterKey().Object);
}
