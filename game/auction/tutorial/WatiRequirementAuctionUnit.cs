namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the current storage unit contains the item that the tutorial is about. Each unit is checked only once.</summary>
public class WatiRequirementAuctionUnit : WaitRequirementsBase
{
    GameplayUnitModel? checkedUnit;

    public bool checkHasFTUEItem = true;

    protected override bool CheckRequirementIsComplete()
    {
        if (GameData.Gameplay.auctionUnitModels.Count == 0)
            return false;

        var unit = GameData.Gameplay.GetCurrentUnit();
        if (unit.itemsData.Count == 0 || unit == checkedUnit)
            return false;

        // checks each storage unit only once, although this method is called again and again
        checkedUnit = unit;
        return checkHasFTUEItem && unit.itemsData.Exists(static item => item.ftueItem);
    }
}
