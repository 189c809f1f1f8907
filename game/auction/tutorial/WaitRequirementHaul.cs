namespace Vantor.Tutorial.Requirements;

/// <summary>There are finds of a kind to load, and gems for a better sale of the rest.</summary>
public class WaitRequirementHaul : WaitRequirementsBase
{
    public int minItems;
    public bool checkHcPrice = true;
    public List<ItemValidatorBase> validatorList = [];

    protected override bool CheckRequirementIsComplete() => validatorList.Count(Containers.Get<RuntimeHaulScriptable>().Data.allItems) >= minItems
        && (!checkHcPrice || Player.playerWallet.hc >= Containers.Get<SettingsHaulScriptable>().Data.hcPrice);
}
