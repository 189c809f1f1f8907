namespace Vantor.Utils;

/// <summary>Waits for an event whose class is only known at run time.</summary>
public interface IEventWait : IWaitCondition
{
    /// <summary>Stops waiting, even though the awaited event hasn't occurred.</summary>
    void Cancel();
}
