namespace Vantor;

/// <summary>Runs one action at a time, such as a request to the server. Calls during a running action are ignored.</summary>
public sealed class SingleTaskRunner
{
    public bool IsBusy { get; private set; }

    /// <summary>Runs an action and returns its result. If another action is still running, returns the default value instead.</summary>
    public async Task<T?> RunUnlessBusy<T>(Func<Task<T>> action)
    {
        if (IsBusy)
            return default;

        IsBusy = true;
        try
        {
            return await action();
        }
        finally
        {
            IsBusy = false;
        }
    }

    /// <summary>Runs an action without a result. Does nothing if another action is still running.</summary>
    public Task RunUnlessBusy(Func<Task> action) => RunUnlessBusy(async () =>
    {
        await action();
        return true;
    });
}
