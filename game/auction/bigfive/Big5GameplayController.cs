namespace Vantor;

/// <summary>Runs a big-five auction, which sells one very valuable item. The item is presented to the player who wins it.</summary>
public class Big5GameplayController : ClassicAuctionGameplayController
{
    protected override bool ShouldAddTemporarySC() => false;

    /// <summary>Skips the inspection of the storage unit, because its only item can be seen anyway.</summary>
    protected override IEnumerator DoInspect()
    {
        yield break;
    }

    protected override bool DoCollectEarly() => false;

    protected override string GetKickPowerUpId() => "kickBig5";

    protected override bool HasBotKick() => false;

    /// <summary>Presents the item if the player has won it, and waits until the player has closed the presentation.</summary>
    protected override IEnumerator DoPostAuctionCollect(bool skipCollect, bool skipAuctions)
    {
        var unit = Gameplay.auctionUnitModels[0];
        if (!unit.IsOwnedByPlayer())
            yield break;

        // the item stays visible after the player has closed the page, until the loading screen covers it
        var presentation = new TriggerCollectBig5Item(unit.GetItems()[0], keepOpen: true);
        Send(presentation);

        // the page that presents the item has received this event, and has stored its running presentation in the event
        var runningPresentation = presentation.coroutine;
        if (runningPresentation is not null)
            yield return runningPresentation;
    }
}
