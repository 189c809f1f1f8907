namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the current storage unit contains the item that the tutorial is about. Each unit is checked only once.</summary>
public class WatiRequirementAuctionUnit : WaitRequirementsBase
{
    GameplayUnitModel? checkedUnit;

    /// <summary>If this is false, the condition is never fulfilled.</summary>
    public bool checkHasFTUEItem = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (GameData.Gameplay.auctionUnitModels.Count == 0)
            return false;

        var unit = GameData.Gameplay.GetCurrentUnit();
        var isAlreadyChecked = unit == checkedUnit;
        if (unit.itemsData.Count == 0 || isAlreadyChecked)
            return false;

        checkedUnit = unit;
        var isEnabled = checkHasFTUEItem;
        return isEnabled && unit.itemsData.Exists(static item => item.ftueItem);
    }
}
