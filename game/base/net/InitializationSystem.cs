namespace Vantor;

/// <summary>One piece of the start. It begins when its object is switched on, and can be asked to do its work again.</summary>
public abstract class InitializationSystem : Component
{
    public RuntimeSystemInitializedScriptable initializationState = null!;

    protected override void OnStarted() => DoInitialization();

    /// <summary>Does the whole work; how far it is stands in the status record.</summary>
    public void DoInitialization() => Run().Forget();

    /// <summary>The work itself; true when it succeeded. One that must not let the start go on ends as cancelled.</summary>
    protected abstract Task<bool> Initialize();

    async Task Run()
    {
        initializationState.ResetScriptable();
        var data = initializationState.Data;
        data.hasStartedInitialization = true;
        await Wait.NextFrame();
        try
        {
            Complete(data, await Initialize());
        }
        catch (OperationCanceledException)
        {
            // a screen has taken over; the player decides there how it goes on
        }
        catch (Exception failure)
        {
            Log.Exception(failure, GetType().Name);
            Complete(data, succeeded: false);
        }
    }

    static void Complete(InitializedSystemData data, bool succeeded) =>
        (data.hasCompletedInitialization, data.hasSuccessfullyInitialized) = (true, succeeded);

    /// <summary>Completes the status early: the start goes on while the rest of the work is done.</summary>
    protected void CompleteEarly(bool succeeded) => Complete(initializationState.Data, succeeded);

    /// <summary>Shows the disconnection screen. Throw the result: the start then stays where it is.</summary>
    protected static OperationCanceledException Disconnect(string message, int code = 0)
    {
        Log.Exception(new InvalidOperationException(message));
        Send(new TriggerPlayerDisconnected(code, message));
        return new OperationCanceledException(message);
    }
}
