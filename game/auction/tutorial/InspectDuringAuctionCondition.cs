namespace Vantor.Tutorial;

/// <summary>Requires that items can be inspected while the bidding goes on.</summary>
public class InspectDuringAuctionCondition : TutorialCondition
{
    public override bool CheckCondition() => DataContainers.Get<SettingsClassicAuctionGameplayScriptable>().Data.inspectConfig.enableDuringAuction;
}
