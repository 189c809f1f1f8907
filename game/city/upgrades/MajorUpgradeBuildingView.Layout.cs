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

        // the page shows either the current and the next level, or only the highest one
        progressContent = Object.AddColumn(AddCurrentAndNextLevel);
        contentMaximumUpgrade = Object.AddColumn(AddMaximumLevel);

        // a green bar while the upgrade can start, and an orange one while it is running
        (readyToUpgradeBar, _) = AddStatusBar("ready_to_rise", Theme.GreenSign);
        (upgradingBar, upgradingText) = AddStatusBar("builders_at_work", Theme.OrangeSign);

        benefitBuildingViews = Object.AddBenefitRows(UpgradeBuildingView.ContentWidth, height: UpgradePageElementFactory.BenefitRowHeight);
        requestsContent = Object.AddColumn(AddCostsAndRequirements, spacing: Theme.SpacingXS);
        Object.AddColumn(AddButtons);

        // shows and hides all of these parts together
        upgradeTransition = BuildingMenuPartFactory.AddCollapsingFade(Object);
    }

    void AddCurrentAndNextLevel(SceneObject column) => (currentLevelElement, nextLevelElement) = column.AddLevelComparison();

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

    void AddCostsAndRequirements(SceneObject column)
    {
        costBuildingViews = column.AddCostRows(UpgradeBuildingView.ContentWidth, height: UpgradePageElementFactory.CostRowHeight);
        requirementBuildingViews = column.AddRequirementRows(UpgradeBuildingView.ContentWidth, height: UpgradePageElementFactory.CostRowHeight);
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

    /// <summary>Adds the duration of the upgrade, and beside it the button that starts the upgrade.</summary>
    void AddUpgradeControls(SceneObject row)
    {
        upgradeTime = row.AddTimer(width: 118);
        upgradeTimeObj = upgradeTime.Object;

        // only one of these three is shown, depending on what the player lacks
        AddBuyMissingPartsButton(row);
        AddUpgradeButton(row);
        AddReasonWhyLocked(row);
    }

    /// <summary>Adds the button for a player who lacks coins or materials, and pays gems for them.</summary>
    void AddBuyMissingPartsButton(SceneObject row)
    {
        upgradeCostBt = row.AddCostButton(label: "", name: "buy missing parts");
        upgradeCostBt.Object.SetSize(grow: 1);
        upgradeCostBt.buttonUI.textButton!.Localize(GetCityText("upgrade_missing"));
        costBtTransition = BuildingMenuPartFactory.AddCollapsingFade(upgradeCostBt.Object);
    }

    /// <summary>Adds the button for a player who lacks nothing.</summary>
    void AddUpgradeButton(SceneObject row)
    {
        completeBtTransition = AddFadingButton(row, ButtonStyle.Primary, new(TextTables.Common, "upgrade_button"), () => DoUpgrade(boughtHc: false));
        // the button appears where the player has just tapped another one
        completeBtTransition.Object.Get<ButtonUI>()!.AddAccidentalTapGuard();
    }

    /// <summary>Adds the remaining time of a running upgrade, and below it the buttons that shorten it.</summary>
    void AddHurryUpControls(SceneObject column)
    {
        // the spaces on both sides keep the timer in the middle
        column.AddRow(row =>
        {
            row.AddFlexibleSpace();
            upgradingTime = row.AddTimer();
            row.AddFlexibleSpace();
        }, name: "time left");
        column.AddRow(AddHurryUpButtons);
    }

    /// <summary>Adds two buttons that shorten the upgrade: one for gems and one for an ad.</summary>
    void AddHurryUpButtons(SceneObject row)
    {
        hurryUpBt = row.AddCostButton(label: "", name: "hurry up");
        hurryUpBt.Object.SetSize(grow: 1);
        hurryUpBtTransition = BuildingMenuPartFactory.AddCollapsingFade(hurryUpBt.Object);

        adWatchButton = row.AddAdButton(label: "", adLocation: "CityBuilding~HurryUpUpgrade");
        adWatchButton.Object.SetSize(grow: 1);
        adButtonTransition = BuildingMenuPartFactory.AddCollapsingFade(adWatchButton.Object);
    }

    /// <summary>Adds a lock with the text that says why the upgrade can't start. It takes the place of the upgrade button.</summary>
    void AddReasonWhyLocked(SceneObject parent)
    {
        var reason = parent.AddRow(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM, 0), name: "requirement");
        reason.CentreChildrenVertically().SetSize(height: Theme.ButtonHeight, grow: 1);
        reason.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);

        reason.AddIcon("lock", 32);
        requirementBtText = reason.AddEmptyText(Theme.CardName with { FontSize = 17, Align = TextAlign.Left });
        requirementBtText.Object.SetSize(grow: 1);
        requirementBtTransition = BuildingMenuPartFactory.AddCollapsingFade(reason);
    }

    static BaseTransition AddFadingButton(SceneObject column, ButtonStyle style, LocalizedText label, Action action) =>
        BuildingMenuPartFactory.AddCollapsingFade(column.AddActionButton(style, label, action).PressOnEnterKey().Object);
}
