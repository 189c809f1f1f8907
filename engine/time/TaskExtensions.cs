namespace Engine;

public static class TaskExtensions
{
    /// <summary>Lets a task run unattended: a failure is logged, a cancellation is its quiet end.</summary>
    public static void Forget(this Task task)
    {
        if (task.IsCompletedSuccessfully)
            return;
        Watch(task);

        static async void Watch(Task task)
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
