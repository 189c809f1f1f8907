namespace Vantor;

/// <summary>One step of the game's start. It runs when its object is activated, and can be repeated.</summary>
public abstract class InitializationSystem : Component
{
    public RuntimeSystemInitializedScriptable initializationState = null!;

    protected override void OnStarted() => DoInitialization();

    /// <summary>Runs this step of the game's start, and updates <see cref="initializationState"/>.</summary>
    public void DoInitialization() => RunInitialization().Forget();

    /// <summary>
    /// Does the work of this step, and returns whether it was successful. Called when the step begins, and again if it is repeated. An override throws
    /// <see cref="OperationCanceledException"/> to stop the game's start. Other exceptions are logged, and the step counts as failed.
    /// </summary>
    protected abstract Task<bool> Initialize();

    /// <summary>Calls <see cref="Initialize"/> in the next frame, and stores its result. Stores nothing if the game's start is stopped.</summary>
    async Task RunInitialization()
    {
        // clears the result of an earlier run, because this step can be repeated
        initializationState.ResetScriptable();
        var data = initializationState.Data;
        data.hasStartedInitialization = true;
        await Wait.NextFrame();
        try
        {
            var succeeded = await Initialize();
            SetCompleted(data, succeeded);
        }
        catch (OperationCanceledException)
        {
            // nothing to do: an error screen is already shown, where the player decides how to continue
        }
        catch (Exception failure)
        {
            Log.Exception(failure, GetType().Name);
            SetCompleted(data, succeeded: false);
        }
    }

    static void SetCompleted(InitializedSystemData data, bool succeeded)
    {
        data.hasCompletedInitialization = true;
        data.hasSuccessfullyInitialized = succeeded;
    }

    /// <summary>Marks this step as completed before all its work is done, so that the game's start can continue during the remaining work.</summary>
    protected void MarkCompletedEarly(bool succeeded) => SetCompleted(initializationState.Data, succeeded);

    /// <summary>
    /// Sends an event. Does nothing if a restart of the game has destroyed this step, because the new start must not show errors of the old one.
    /// </summary>
    protected void Send(GameEvent gameEvent)
    {
        if (!IsDestroyed)
            EventSender.Send(gameEvent);
    }

    /// <summary>Shows the disconnection screen. Throw the returned exception to stop the game's start.</summary>
    protected OperationCanceledException ShowDisconnectionScreen(string message, int code = 0)
    {
        Log.Exception(new InvalidOperationException(message));
        Send(new TriggerPlayerDisconnected(code, message));
        return new OperationCanceledException(message);
    }
}
