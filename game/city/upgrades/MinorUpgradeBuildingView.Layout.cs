using static Vantor.CityPanels;

namespace Vantor;

public partial class MinorUpgradeBuildingView
{
    public UpgradeBuildingView upgradeBuildingView = null!;
    public BaseTransition upgradeTransition = null!, costUntilSlotBtTransition = null!;
    public BuildingLevelElement currentLevelElement = null!, nextLevelElement = null!;
    public UpgradeBarController bar = null!;
    public BenefitBuildingView[] benefitBuildingViews = [];
    public CostButtonUI upgradeBt = null!, upgradeUntilSlotBt = null!;

    /// <summary>Total price of the remaining minor levels and the next major level.</summary>
    public CostsGridView totalPrice = null!;

    /// <summary>Marks the place on the progress bar where the next storage slot is unlocked.</summary>
    public SceneObject markerTransform = null!;

    internal void Build(UpgradeBuildingView popup)
    {
        upgradeBuildingView = popup;
        Object.Get<ColumnLayout>()!.Spacing = Theme.SpacingM;
        (currentLevelElement, nextLevelElement) = Object.LevelStep();
        bar = Object.UpgradeBar();
        markerTransform = bar.Object.Child("next slot").PinAt(Vector2.One, new(26), new(0, 12));
        markerTransform.Add<BoxGraphic>(static shape => shape.Style = Theme.LevelDisc);
        markerTransform.Icon("plus").Object.PinAt(new(0.5f), new(14), new(0, 1.5f));
        benefitBuildingViews = Object.BenefitRows(UpgradeBuildingView.Room, height: UpgradePartFactory.BenefitHeight);
        Object.Row(row =>
        {
            row.Text(CityText("until_level"), Theme.Label).Object.SetSize(grow: 1);
            totalPrice = row.Costs(small: true);
        }, Theme.SpacingXS, name: "whole price").CentreChildren();
        Object.Column(buttons =>
        {
            upgradeBt = buttons.CostButton("", name: "hold to upgrade");
            upgradeBt.buttonUI.textButton!.Localized(CityText("hold_to_upgrade"));
            upgradeBt.buttonUI.button.PressChanged = OnHold;
            // keeps the button from opening the store when the player has just spent the last coins on it
            upgradeBt.CanBuy = () => !hasBought;
            upgradeUntilSlotBt = buttons.CostButton("", style: ButtonStyle.See, name: "up to the next slot");
            upgradeUntilSlotBt.buttonUI.textButton!.Localized(CityText("until_slot"));
            costUntilSlotBtTransition = BuildingMenuParts.FadingPart(upgradeUntilSlotBt.Object);
        });
        UpgradeBuildingTip.Build(this);
        upgradeTransition = BuildingMenuParts.FadingPart(Object);
    }
}
