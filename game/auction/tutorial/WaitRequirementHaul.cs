namespace Vantor.Tutorial.Requirements;

/// <summary>The requirement that the player has won enough items of certain kinds, and has enough gems to sell the other items at a better price.</summary>
public class WaitRequirementHaul : WaitRequirementsBase
{
    public int minItems;
    public bool checkHcPrice = true;
    public List<ItemValidatorBase> validatorList = [];

    protected override bool CheckRequirementIsComplete() => validatorList.CountValidItems(DataContainers.Get<RuntimeHaulScriptable>().Data.allItems) >= minItems
        && (!checkHcPrice || Player.playerWallet.hc >= DataContainers.Get<SettingsHaulScriptable>().Data.hcPrice);
}
