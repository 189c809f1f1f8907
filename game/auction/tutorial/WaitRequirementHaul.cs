namespace Vantor.Tutorial.Requirements;

/// <summary>Requires enough won items of certain kinds, and enough gems to sell the other items at a better price.</summary>
public class WaitRequirementHaul : WaitRequirementsBase
{
    public int minItems;
    public bool checkHcPrice = true;
    public List<ItemValidatorBase> validatorList = [];

    protected override bool CheckRequirementIsComplete() => validatorList.Count(DataContainers.Get<RuntimeHaulScriptable>().Data.allItems) >= minItems
        && (!checkHcPrice || Player.playerWallet.hc >= DataContainers.Get<SettingsHaulScriptable>().Data.hcPrice);
}
