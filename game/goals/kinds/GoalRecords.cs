namespace Vantor;

public static class GoalRecords
{
    /// <summary>One broken record is told, and never empties a page.</summary>
    public static void Guard(string id, Action show)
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
