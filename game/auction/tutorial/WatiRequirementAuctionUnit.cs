namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the current storage unit contains the item that the tutorial is about. Each unit is checked only once.</summary>
public class WatiRequirementAuctionUnit : WaitRequirementsBase
{
    GameplayUnitModel? checkedUnit;

    public bool checkHasFTUEItem = true;

    protected override bool CheckRequirementIsComplete()
    {
        var gameplay = GameData.Gameplay;
        if (gameplay.auctionUnitModels.Count == 0 || gameplay.GetCurrentUnit() is not { itemsData.Count: > 0 } unit || unit == checkedUnit)
            return false;

        checkedUnit = unit;
        return checkHasFTUEItem && unit.itemsData.Exists(static item => item.ftueItem);
    }
}
