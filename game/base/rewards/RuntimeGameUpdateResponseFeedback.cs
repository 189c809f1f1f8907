namespace Vantor.RuntimeData;

/// <summary>Holds what the answers of the server may show by themselves.</summary>
public class RuntimeGameUpdateResponseFeedback : RuntimeScriptable<GameUpdateResponseFeedbackData>;

/// <summary>Set by features that show the outcome of their request themselves.</summary>
public class GameUpdateResponseFeedbackData
{
    /// <summary>Amounts on the screen don't follow answers of the server.</summary>
    public bool stopGameUpdateUpdatableFeedback;

    /// <summary>No rewards fly to the amounts.</summary>
    public bool stopGameUpdateParticleFeedback;

    // what is held back is let go a moment later, when the answer's own feedback is over

    public void SetStopAllGameUpdateFeedbacks(bool stop)
    {
        if (stop)
            (stopGameUpdateUpdatableFeedback, stopGameUpdateParticleFeedback) = (true, true);
        else
            DelayStop(StopAllGameUpdateFeedbacks).Forget();
    }

    public void SetStopGameUpdateUpdatableFeedback(bool stop)
    {
        if (stop)
            stopGameUpdateUpdatableFeedback = true;
        else
            DelayStop(StopGameUpdateUpdatableFeedback).Forget();
    }

    public void SetStopGameUpdateParticleFeedback(bool stop)
    {
        if (stop)
            stopGameUpdateParticleFeedback = true;
        else
            DelayStop(StopGameUpdateParticleFeedback).Forget();
    }

    public void StopAllGameUpdateFeedbacks()
    {
        StopGameUpdateUpdatableFeedback();
        StopGameUpdateParticleFeedback();
    }

    public void StopGameUpdateUpdatableFeedback() => stopGameUpdateUpdatableFeedback = false;

    public void StopGameUpdateParticleFeedback() => stopGameUpdateParticleFeedback = false;

    static async Task DelayStop(Action callback)
    {
        await Wait.Milliseconds(2);
        callback();
    }
}
