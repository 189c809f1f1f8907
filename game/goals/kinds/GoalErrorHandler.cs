namespace Vantor;

public static class GoalErrorHandler
{
    /// <summary>Runs the action and reports an exception, so that one invalid goal doesn't leave the whole page empty.</summary>
    public static void RunAndReport(string id, Action show)
    {
        try
        {
            show();
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            Log.Exception(failure, $"The goal \"{id}\" can't be shown");
        }
    }
}
