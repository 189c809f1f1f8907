namespace Vantor.Tutorial;

/// <summary>Tutorial condition: items can also be inspected during the bidding.</summary>
public class InspectDuringAuctionCondition : TutorialCondition
{
    public override bool CheckCondition() => GameData.Get<SettingsClassicAuctionGameplayScriptable>().Data.inspectConfig.enableDuringAuction;
}
