namespace Vantor.Tutorial;

/// <summary>Finds can be looked at while the bidding goes on.</summary>
public class InspectDuringAuctionCondition : TutorialCondition
{
    public override bool CheckCondition() => Containers.Get<SettingsClassicAuctionGameplayScriptable>().Data.inspectConfig.enableDuringAuction;
}
