using static Vantor.CityPanelFactory;

namespace Vantor;

public partial class MinorUpgradeBuildingView
{
    public UpgradeBuildingView upgradeBuildingView = null!;
    public BaseTransition upgradeTransition = null!, costUntilSlotBtTransition = null!;
    public BuildingLevelElement currentLevelElement = null!, nextLevelElement = null!;
    public UpgradeBarController bar = null!;
    public BenefitBuildingView[] benefitBuildingViews = [];
    public CostButtonUI upgradeBt = null!, upgradeUntilSlotBt = null!;

    /// <summary>Total price of the building's next major level, including the small upgrades (minor levels) that must be bought before it.</summary>
    public CostsGridView totalPrice = null!;

    /// <summary>Marks the place on the progress bar where the next storage slot is unlocked.</summary>
    public SceneObject markerTransform = null!;

    /// <summary>
    /// Builds the page from top to bottom: both major levels, the progress between them, the benefits, the total price, and the buttons.
    /// </summary>
    internal void BuildContent(UpgradeBuildingView popup)
    {
        upgradeBuildingView = popup;
        Object.Get<ColumnLayout>()!.Spacing = Theme.SpacingM;
        (currentLevelElement, nextLevelElement) = Object.AddLevelComparison();
        bar = Object.AddUpgradeProgressBar();
        AddNextSlotMarker(bar.Object);
        benefitBuildingViews = Object.AddBenefitRows(UpgradeBuildingView.ContentWidth, height: UpgradePageElementFactory.BenefitRowHeight);
        Object.AddRow(BuildTotalPrice, spacing: Theme.SpacingXS, name: "total price").CentreChildrenVertically();
        Object.AddColumn(BuildButtons);

        // points new players to the upgrade button
        UpgradeBuildingTip.AddToPage(this);

        // shows and hides all of these parts together
        upgradeTransition = BuildingMenuPartFactory.AddCollapsingFade(Object);
    }

    /// <summary>Builds the price up to the next major level, with a label at its left.</summary>
    void BuildTotalPrice(SceneObject row)
    {
        row.AddText(GetCityText("until_level"), Theme.Label).Object.SetSize(grow: 1);
        totalPrice = row.AddCostsGrid(hidesBackgrounds: true);
    }

    void AddNextSlotMarker(SceneObject progressBar)
    {
        markerTransform = progressBar.AddChild("next slot marker").PinAt(Anchor.TopRight, size: new(26), offset: new(0, 12));
        markerTransform.Add<BoxGraphic>(static shape => shape.Style = Theme.LevelDisc);
        markerTransform.AddIcon("plus").PinAt(Anchor.Centre, size: new(14), offset: new(0, 1.5f));
    }

    void BuildButtons(SceneObject column)
    {
        // buys one level after another while the player holds it
        upgradeBt = column.AddCostButton(label: "", name: "hold to upgrade");
        upgradeBt.buttonUI.textButton!.Localize(GetCityText("hold_to_upgrade"));
        upgradeBt.buttonUI.button.PressChanged = OnButtonHeld;

        // the button usually opens the store if the player lacks coins, but not after it has just spent them
        upgradeBt.CanBuy = () => !hasBought;

        // buys all levels up to the next storage slot with one tap
        upgradeUntilSlotBt = column.AddCostButton(label: "", style: ButtonStyle.Navigation, name: "up to the next slot");
        upgradeUntilSlotBt.buttonUI.textButton!.Localize(GetCityText("until_slot"));
        costUntilSlotBtTransition = BuildingMenuPartFactory.AddCollapsingFade(upgradeUntilSlotBt.Object);
    }
}
