namespace Engine;

public static class TaskExtensions
{
    /// <summary>Lets a task run without awaiting it. If it fails, the error is logged; a cancellation is ignored.</summary>
    public static void Forget(this Task task)
    {
        if (task.IsCompletedSuccessfully)
            return;

        _ = LogFailure(task);

        static async Task LogFailure(Task task)
        {
            try
            {
                await task;
            }
            catch (OperationCanceledException)
            {
            }
            catch (Exception failure)
            {
                Log.Exception(failure, "task");
            }
        }
    }
}
