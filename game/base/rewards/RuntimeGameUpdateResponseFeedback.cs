namespace Vantor.RuntimeData;

/// <summary>Holds whether the screen automatically shows the changes from server responses.</summary>
public class RuntimeGameUpdateResponseFeedback : RuntimeScriptable<GameUpdateResponseFeedbackData>;

/// <summary>Switches off the automatic effects of server responses. Used by features that show the result of their request themselves.</summary>
public class GameUpdateResponseFeedbackData
{
    /// <summary>True if the amounts on the screen don't change with server responses.</summary>
    public bool stopGameUpdateUpdatableFeedback;

    /// <summary>True if no rewards fly to the amounts on the screen.</summary>
    public bool stopGameUpdateParticleFeedback;


    /// <summary>
    /// Switches all automatic effects off or on. They are switched on after a short delay, so that the current response still has no effects.
    /// </summary>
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
