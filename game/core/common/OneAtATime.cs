namespace Vantor;

/// <summary>Does one thing after another, such as asking the server: what is wished for meanwhile is not done.</summary>
public sealed class OneAtATime
{
    public bool IsBusy { get; private set; }

    /// <summary>What came of it; nothing while another thing is done.</summary>
    public async Task<T?> Do<T>(Func<Task<T>> act)
    {
        if (IsBusy)
            return default;
        IsBusy = true;
        try
        {
            return await act();
        }
        finally
        {
            IsBusy = false;
        }
    }

    public Task Do(Func<Task> act) => Do(async () =>
    {
        await act();
        return true;
    });
}
