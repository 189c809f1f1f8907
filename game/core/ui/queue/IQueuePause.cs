namespace Vantor.UI;

/// <summary>A time in which no page opens by itself, and no toast comes. Each feature's are found by themselves.</summary>
public interface IQueuePause
{
    bool IsOn { get; }

    /// <summary>The player has something to finish: what became of seasons and leagues without him waits until he comes home another time.</summary>
    bool KeepsOutcomes => false;

    /// <summary>He is shown what he has gained, or will be in a moment.</summary>
    bool ShowsGain => false;
}
