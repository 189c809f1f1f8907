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

        var presentation = StartPresentation(unit.GetItems()[0]);
        if (presentation is not null)
            yield return presentation;
    }

    /// <summary>Opens the page that presents an item. Returns the routine that runs until the player has closed the page; null if there is no such
    /// page.</summary>
    static Routine? StartPresentation(RuntimeItemData item)
    {
        // the item stays visible after the player has closed the page, until the loading screen covers it
        var command = new TriggerCollectBig5Item(item, keepOpen: true);
        Send(command);

        // set by the page when it received the event
        return command.coroutine;
    }
}
