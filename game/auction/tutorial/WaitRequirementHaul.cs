namespace Vantor.Tutorial.Requirements;

/// <summary>
/// Tutorial condition: the player has won enough items of certain kinds, and has enough gems to get a better price for the items left behind.
/// </summary>
public class WaitRequirementHaul : WaitRequirementsBase
{
    public int minItems;
    public bool checkHcPrice = true;
    public List<ItemValidatorBase> validatorList = [];

    protected override bool CheckRequirementIsComplete() => validatorList.CountValidItems(DataContainers.Get<RuntimeHaulScriptable>().Data.allItems) >= minItems
        && (!checkHcPrice || Player.playerWallet.hc >= DataContainers.Get<SettingsHaulScriptable>().Data.hcPrice);
}
