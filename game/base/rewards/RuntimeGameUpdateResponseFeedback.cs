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
    /// True stops the visible effects of server responses: changing amounts ("updatables"), and rewards that fly over the screen ("particles"). False allows
    /// them again after a short delay.
    /// </summary>
    public void SetStopAllGameUpdateFeedbacks(bool stop)
    {
        SetStopGameUpdateUpdatableFeedback(stop);
        SetStopGameUpdateParticleFeedback(stop);
    }

    /// <summary>Prevents the amounts on the screen from changing with server responses, or allows this again after a short delay.</summary>
    public void SetStopGameUpdateUpdatableFeedback(bool stop)
    {
        if (stop)
            stopGameUpdateUpdatableFeedback = true;
        else
            DelayStop(StopGameUpdateUpdatableFeedback).Forget();
    }

    /// <summary>Prevents rewards from flying over the screen, or allows this again after a short delay.</summary>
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
