namespace Vantor;

/// <summary>Keeps invalid goals from breaking the page that shows them.</summary>
public static class GoalErrorHandler
{
    /// <summary>Runs an action that creates or shows a goal, and reports its exception, so that the other goals can still be shown.</summary>
    public static void RunAndReportErrors(string goalId, Action action)
    {
        try
        {
            action();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Log.Exception(exception, $"The goal \"{goalId}\" can't be shown");
        }
    }
}
