namespace Vantor.RuntimeData;

/// <summary>Holds whether the screen automatically shows the changes from server responses.</summary>
public class RuntimeGameUpdateResponseFeedback : RuntimeScriptable<GameUpdateResponseFeedbackData>;

/// <summary>Switches off the automatic effects of server responses. Used by features that show the result of their request themselves.</summary>
public class GameUpdateResponseFeedbackData
{
    /// <summary>True if the amounts on the screen don't change with server responses.</summary>
    public bool stopGameUpdateUpdatableFeedback;

    /// <summary>True to prevent server responses from making rewards fly over the screen.</summary>
    public bool stopGameUpdateParticleFeedback;

    /// <summary>
    /// True stops the visible effects of server responses: rewards don't fly over the screen, and the amounts there don't change. False allows these effects
    /// again after a short delay.
    /// </summary>
    public void SetStopAllGameUpdateFeedbacks(bool stop)
    {
        if (stop)
        {
            stopGameUpdateUpdatableFeedback = true;
            stopGameUpdateParticleFeedback = true;
        }
        else
        {
            AllowEffectsAfterDelay();
        }
    }

    /// <summary>Allows all effects again after a short delay. Despite its name, StopAllGameUpdateFeedbacks sets both fields to false.</summary>
    void AllowEffectsAfterDelay() => DelayStop(StopAllGameUpdateFeedbacks).Forget();

    /// <summary>Does the same only for the amounts on the screen.</summary>
    public void SetStopGameUpdateUpdatableFeedback(bool stop)
    {
        if (stop)
            stopGameUpdateUpdatableFeedback = true;
        else
            DelayStop(StopGameUpdateUpdatableFeedback).Forget();
    }

    /// <summary>Does the same only for rewards that fly over the screen.</summary>
    public void SetStopGameUpdateParticleFeedback(bool stop)
    {
        if (stop)
            stopGameUpdateParticleFeedback = true;
        else
            DelayStop(StopGameUpdateParticleFeedback).Forget();
    }

    /// <summary>Allows all effects again immediately.</summary>
    public void StopAllGameUpdateFeedbacks()
    {
        StopGameUpdateUpdatableFeedback();
        StopGameUpdateParticleFeedback();
    }

    /// <summary>Allows the amounts on the screen to change again.</summary>
    public void StopGameUpdateUpdatableFeedback() => stopGameUpdateUpdatableFeedback = false;

    /// <summary>Allows rewards to fly over the screen again.</summary>
    public void StopGameUpdateParticleFeedback() => stopGameUpdateParticleFeedback = false;

    /// <summary>Calls one of the methods above after a short delay.</summary>
    static async Task DelayStop(Action callback)
    {
        // keep the effects switched off until the current server response has been processed
        await Wait.Milliseconds(2);
        callback();
    }
}
