namespace Vantor;

/// <summary>Runs an auction for one very valuable item, which is presented to the player who wins it.</summary>
public class Big5GameplayController : ClassicAuctionGameplayController
{
    protected override bool ShouldAddTemporarySC() => false;

    /// <summary>Skips the inspection, because the item stands in plain view.</summary>
    protected override IEnumerator DoInspect()
    {
        yield break;
    }

    protected override bool DoCollectEarly() => false;

    protected override string GetKickPowerUpId() => "kickBig5";

    protected override bool HasBotKick() => false;

    protected override IEnumerator DoPostAuctionCollect(bool skipCollect, bool skipAuctions)
    {
        var unit = Gameplay.auctionUnitModels[0];
        if (!unit.IsOwnedByPlayer())
            yield break;
        var reveal = new TriggerCollectBig5Item(unit.GetItems()[0], keepOpen: true);
        Send(reveal);
        if (reveal.coroutine is { } shown)
            yield return shown;
    }
}
