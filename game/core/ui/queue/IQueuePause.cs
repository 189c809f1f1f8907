namespace Vantor.UI;

/// <summary>A time in which no page opens by itself, and no toast comes. Each feature's are found by themselves.</summary>
public interface IQueuePause
{
    bool IsOn { get; }
}
