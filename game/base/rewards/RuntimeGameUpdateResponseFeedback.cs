namespace Vantor.RuntimeData;

/// <summary>Holds whether changes from the server's answers are shown automatically.</summary>
public class RuntimeGameUpdateResponseFeedback : RuntimeScriptable<GameUpdateResponseFeedbackData>;

/// <summary>Switches off the automatic effects of the server's answers. Used by features that show the result of their request themselves.</summary>
public class GameUpdateResponseFeedbackData
{
    /// <summary>True if the amounts on the screen don't follow the server's answers.</summary>
    public bool stopGameUpdateUpdatableFeedback;

    /// <summary>True if no rewards fly to the amounts.</summary>
    public bool stopGameUpdateParticleFeedback;

    // the effects are switched on again with a short delay, after those of the current answer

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
