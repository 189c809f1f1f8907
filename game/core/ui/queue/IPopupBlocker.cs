namespace Vantor.UI;

/// <summary>A situation in which no page opens by itself and no toast appears. All implementations are found automatically.</summary>
public interface IPopupBlocker
{
    /// <summary>One object of each implementation.</summary>
    static readonly IPopupBlocker[] All = ImplementationFinder.CreateAll<IPopupBlocker>();

    static bool IsAnyActive => Array.Exists(All, static blocker => blocker.IsActive);

    bool IsActive { get; }

    /// <summary>True if the results of seasons and leagues must wait, because the player has something else to finish.</summary>
    bool BlocksSeasonResultPopups => false;

    /// <summary>True while a reward or a new collection is presented to the player, or will be in a moment.</summary>
    bool IsShowingReward => false;
}
