using static Vantor.CityPanels;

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

    internal void Build(UpgradeBuildingView popup)
    {
        upgradeBuildingView = popup;
        Object.Get<ColumnLayout>()!.Spacing = Theme.SpacingS;
        progressContent = Object.Column(levels => (currentLevelElement, nextLevelElement) = levels.LevelStep());
        contentMaximumUpgrade = Object.Column(MaximumLevel);
        readyToUpgradeBar = Banner("ready_to_rise", Theme.StopPassed);
        upgradingBar = Banner("builders_at_work", Theme.StopReached);
        upgradingText = upgradingBar.GetInBranch<Text>()!;
        benefitBuildingViews = Object.BenefitRows(UpgradeBuildingView.Room, height: UpgradePartFactory.BenefitHeight);
        requestsContent = Object.Column(requests =>
        {
            costBuildingViews = requests.CostRows(UpgradeBuildingView.Room, height: UpgradePartFactory.CostHeight);
            requirementBuildingViews = requests.RequirementRows(UpgradeBuildingView.Room, height: UpgradePartFactory.CostHeight);
        }, Theme.SpacingXS);
        Object.Column(Buttons);
        upgradeTransition = BuildingMenuParts.FadingPart(Object);
    }

    void MaximumLevel(SceneObject column)
    {
        column.Row(row =>
        {
            row.FlexibleSpace();
            maxLevelElement = row.LevelElement(132);
            row.FlexibleSpace();
        });
        column.Text(CityText("highest_level"), Theme.Heading with { Align = TextAlign.Centre });
    }

    /// <summary>Builds a coloured bar that shows the state of the upgrade.</summary>
    SceneObject Banner(string key, BoxStyle style)
    {
        var banner = Object.Child(key).SetSize(height: 28);
        banner.Add<BoxGraphic>(shape => shape.Style = style with { Shadow = 0, Edge = 0 });
        banner.Text(CityText(key), Theme.TextOnColour(16, style.EdgeColour) with { Wraps = false }).Object.FillParent();
        return banner;
    }

    void Buttons(SceneObject column)
    {
        contentUpgradingButtons = column.Column(Hurry);
        contentUpgradeButtons = column.Row(row =>
        {
            upgradeTime = row.Timer(118);
            upgradeTimeObj = upgradeTime.Object;
            upgradeCostBt = row.CostButton("", name: "buy the rest");
            upgradeCostBt.Object.SetSize(grow: 1);
            upgradeCostBt.buttonUI.textButton!.Localized(CityText("upgrade_missing"));
            costBtTransition = BuildingMenuParts.FadingPart(upgradeCostBt.Object);
            // this button appears where the button for minor levels was, so it ignores accidental taps at first
            completeBtTransition = Step(row, ButtonStyle.Buy, new(Texts.Base, "upgrade_button"), () => DoUpgrade(boughtHc: false));
            completeBtTransition.Object.Get<ButtonUI>()!.AddTapGuard();
            requirementBtTransition = BuildingMenuParts.FadingPart(Requirement(row));
        }).CentreChildren();
        readyBtTransition = Step(column, ButtonStyle.Go, CityText("show_new_level"), DoCompleteUpgradeBuilding);
        continueBtTransition = Step(column, ButtonStyle.Buy, CityText("fine"), () => upgradeBuildingView.Close());
    }

    void Hurry(SceneObject column)
    {
        column.Row(row =>
        {
            row.FlexibleSpace();
            upgradingTime = row.Timer();
            row.FlexibleSpace();
        }, name: "time left");
        column.Row(row =>
        {
            hurryUpBt = row.CostButton("", name: "hurry up");
            hurryUpBt.Object.SetSize(grow: 1);
            hurryUpBtTransition = BuildingMenuParts.FadingPart(hurryUpBt.Object);
            var ad = row.AdButton("", "CityBuilding~HurryUpUpgrade");
            ad.Object.SetSize(grow: 1);
            adWatchButton = ad;
            adButtonTransition = BuildingMenuParts.FadingPart(ad.Object);
        });
    }

    SceneObject Requirement(SceneObject parent)
    {
        var requirement = parent.Row(row =>
        {
            row.Icon("lock", 32);
            requirementBtText = row.Text("", Theme.CardName with { Size = 17, Align = TextAlign.Left });
            requirementBtText.Object.SetSize(grow: 1);
        }, Theme.SpacingS, new Insets(Theme.SpacingM, 0), "requirement").CentreChildren().SetSize(height: Theme.ButtonHeight, grow: 1);
        requirement.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        return requirement;
    }

    static BaseTransition Step(SceneObject column, ButtonStyle style, LocalizedText label, Action action) =>
        BuildingMenuParts.FadingPart(column.ActionButton(style, label, action).PressOnEnter().Object);
}
