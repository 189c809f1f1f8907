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

    // shown before the upgrade starts
    public SceneObject contentUpgradeButtons = null!, upgradeTimeObj = null!;
    public TimerUI upgradeTime = null!;
    public CostButtonUI upgradeCostBt = null!;
    public Text requirementBtText = null!;
    public BaseTransition costBtTransition = null!, completeBtTransition = null!, requirementBtTransition = null!, continueBtTransition = null!;

    // shown while the upgrade is running
    public SceneObject contentUpgradingButtons = null!;
    public Text upgradingText = null!;
    public TimerUI upgradingTime = null!;
    public CostButtonUI hurryUpBt = null!;
    public AdButton adWatchButton = null!;
    public BaseTransition hurryUpBtTransition = null!, adButtonTransition = null!, readyBtTransition = null!;

    internal void Build(UpgradeBuildingView popup)
    {
        upgradeBuildingView = popup;
        Object.Get<ColumnGroup>()!.Spacing = Theme.Space;
        progressContent = Object.Column(levels => (currentLevelElement, nextLevelElement) = levels.LevelStep());
        contentMaximumUpgrade = Object.Column(MaximumLevel);
        readyToUpgradeBar = Banner("ready_to_rise", Theme.StopPassed);
        upgradingBar = Banner("builders_at_work", Theme.StopReached);
        upgradingText = upgradingBar.GetInBranch<Text>()!;
        benefitBuildingViews = Object.BenefitRows(UpgradeBuildingView.Room, height: UpgradeParts.BenefitHeight);
        requestsContent = Object.Column(requests =>
        {
            costBuildingViews = requests.CostRows(UpgradeBuildingView.Room, height: UpgradeParts.CostHeight);
            requirementBuildingViews = requests.RequirementRows(UpgradeBuildingView.Room, height: UpgradeParts.CostHeight);
        }, Theme.Gap);
        Object.Column(Buttons);
        upgradeTransition = MenuParts.Coming(Object);
    }

    void MaximumLevel(SceneObject column)
    {
        column.Row(row =>
        {
            row.Spring();
            maxLevelElement = row.LevelElement(132);
            row.Spring();
        });
        column.Text(CityText("highest_level"), Theme.Heading with { Align = TextAlign.Centre });
    }

    /// <summary>Builds a coloured bar that shows the state of the upgrade.</summary>
    SceneObject Banner(string key, BoxStyle style)
    {
        var banner = Object.Child(key).Sized(height: 28);
        banner.Add<Shape>(shape => shape.Style = style with { Shadow = 0, Edge = 0 });
        banner.Text(CityText(key), Theme.OnColour(16, style.EdgeColour) with { Wraps = false }).Object.Filling();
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
            upgradeCostBt.Object.Sized(grow: 1);
            upgradeCostBt.buttonUI.textButton!.Localized(CityText("upgrade_missing"));
            costBtTransition = MenuParts.Coming(upgradeCostBt.Object);
            // this button appears where the button for minor levels was, so it ignores accidental taps at first
            completeBtTransition = Step(row, Style.Buy, new(Texts.Base, "upgrade_button"), () => DoUpgrade(boughtHc: false));
            completeBtTransition.Object.Get<ButtonUI>()!.Guarded();
            requirementBtTransition = MenuParts.Coming(Requirement(row));
        }).Centred();
        readyBtTransition = Step(column, Style.Go, CityText("show_new_level"), DoCompleteUpgradeBuilding);
        continueBtTransition = Step(column, Style.Buy, CityText("fine"), () => upgradeBuildingView.Close());
    }

    void Hurry(SceneObject column)
    {
        column.Row(row =>
        {
            row.Spring();
            upgradingTime = row.Timer();
            row.Spring();
        }, name: "time left");
        column.Row(row =>
        {
            hurryUpBt = row.CostButton("", name: "hurry up");
            hurryUpBt.Object.Sized(grow: 1);
            hurryUpBtTransition = MenuParts.Coming(hurryUpBt.Object);
            var ad = row.AdButton("", "CityBuilding~HurryUpUpgrade");
            ad.Object.Sized(grow: 1);
            adWatchButton = ad;
            adButtonTransition = MenuParts.Coming(ad.Object);
        });
    }

    SceneObject Requirement(SceneObject parent)
    {
        var requirement = parent.Row(row =>
        {
            row.Icon("lock", 32);
            requirementBtText = row.Text("", Theme.CardName with { Size = 17, Align = TextAlign.Left });
            requirementBtText.Object.Sized(grow: 1);
        }, Theme.Space, new Edges(Theme.Room, 0), "requirement").Centred().Sized(height: Theme.ButtonHeight, grow: 1);
        requirement.Add<Shape>(static shape => shape.Style = Theme.Well);
        return requirement;
    }

    static BaseTransition Step(SceneObject column, Style style, LocalizedText label, Action action) =>
        MenuParts.Coming(column.ActionButton(style, label, action).OnEnter().Object);
}
