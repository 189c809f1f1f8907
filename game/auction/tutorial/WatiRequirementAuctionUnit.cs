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

        // this method is called again and again, but each storage unit counts only the first time
        var unit = GameData.Gameplay.GetCurrentUnit();
        if (unit.itemsData.Count == 0 || unit == checkedUnit)
            return false;

        checkedUnit = unit;
        var hasTutorialItem = unit.itemsData.Exists(static item => item.ftueItem);
        return checkHasFTUEItem && hasTutorialItem;
    }
}
