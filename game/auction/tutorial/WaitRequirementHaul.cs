namespace Vantor.Tutorial.Requirements;

/// <summary>
/// Tutorial condition: the player has won enough items of certain kinds. By default, the player also needs the gems for selling leftover
/// items at a better price.
/// </summary>
public class WaitRequirementHaul : WaitRequirementsBase
{
    public int minItems;
    public bool checkHcPrice = true;
    public List<ItemValidatorBase> validatorList = [];

    protected override bool CheckRequirementIsComplete() => validatorList.CountValidItems(GameData.Haul.allItems) >= minItems
        && (!checkHcPrice || GameData.Wallet.Gems >= GameData.Get<SettingsHaulScriptable>().Data.hcPrice);
}
