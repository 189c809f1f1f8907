namespace Vantor.UI;

/// <summary>A situation in which no page opens by itself and no toast appears. All implementations are found automatically.</summary>
public interface IPopupBlocker
{
    bool IsActive { get; }

    /// <summary>True if the player has something to finish. The results of seasons and leagues then wait until a later return to the city.</summary>
    bool DelaysSeasonResults => false;

    /// <summary>True while the player is shown a reward, or will be in a moment.</summary>
    bool IsShowingReward => false;
}
