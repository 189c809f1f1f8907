using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Functions for waiting and retrying, in coroutines and tasks.</summary>
public static partial class HelperCore
{
    const int FRAMES_BETWEEN_UPDATES = 15;

    /// <summary>Returns true in every 15th frame. For checks that needn't run in each frame.</summary>
    public static bool IsFrameToUpdate() => World.Current.Time.StepCount % FRAMES_BETWEEN_UPDATES == 0;

    public static IEnumerator WaitAtLeastOneFrame(Action? callback)
    {
        yield return WaitEndOfFrame.Instance;
        callback?.Invoke();
    }

    public static Task WaitAtLeastOneFrame() => Wait.NextFrame();

    public static async Task WaitUntil(Func<bool> predicate)
    {
        while (!predicate())
            await WaitAtLeastOneFrame();
    }

    public static Task WaitEvent<T>() where T : GameEvent => new WaitForEvent<T>().Task;

    /// <summary>Runs a task until its result is accepted, but at most <paramref name="retryCount"/> times.
    /// Returns the last result, accepted or not.</summary>
    /// <param name="taskFactoryFunc">Starts the task. It is called again for each attempt.</param>
    /// <param name="completedWhenFunc">Returns true if the result of the completed task is accepted.</param>
    /// <param name="delayTimeToRetryAgain">Seconds between two attempts.</param>
    public static async Task<T> RetryTask<T>(Func<Task<T>> taskFactoryFunc, Func<Task<T>, bool> completedWhenFunc, int retryCount, float delayTimeToRetryAgain)
    {
        for (var attempt = 1; ; attempt++)
        {
            var task = taskFactoryFunc();
            var result = await task;

            var isAccepted = completedWhenFunc(task);
            var isLastAttempt = attempt >= retryCount;
            if (isAccepted || isLastAttempt)
                return result;

            if (delayTimeToRetryAgain > 0)
                await Wait.Seconds(delayTimeToRetryAgain);
        }
    }

    /// <summary>Deactivates an object and activates it again, so that its layout is calculated anew.</summary>
    public static IEnumerator RefreshGroup(SceneObject group)
    {
        yield return WaitEndOfFrame.Instance;
        group.SetActive(false);
        yield return WaitEndOfFrame.Instance;
        group.SetActive(true);
    }

    public static async Task TaskRefreshGroup(SceneObject group)
    {
        await WaitAtLeastOneFrame();
        group.SetActive(false);
        await WaitAtLeastOneFrame();
        group.SetActive(true);
    }

    /// <summary>Calls the callback when the server's time reaches a date. The wait doesn't depend on the speed of the game.</summary>
    public static IEnumerator DateTimeEvent(DateTime targetDate, Action? callback)
    {
        // compares the time in every step, because a response of the server can correct it meanwhile
        while (GameTimeController.GetServerCurrentTime() < targetDate)
            yield return null;
        callback?.Invoke();
    }

    /// <summary>Shows a text with one, two, three and then no dots behind it, in an endless loop. Spaces before the text keep it centred.</summary>
    public static IEnumerator LoadStringAnimation(Text txt, string loadText, float frequencyAnimation)
    {
        for (var dots = 1; ; dots = (dots + 1) % 4)
        {
            txt.Content = new string(' ', dots) + loadText + new string('.', dots);
            yield return new WaitSeconds(frequencyAnimation);
        }
    }

    /// <summary>Waits under a loading overlay until rewards have arrived, and then removes the short texts that rise from objects, such as "+40".</summary>
    public static async Task WaitForParticlesTask(LoadingScreenType loadingType = LoadingScreenType.MINIMAL, float seconds = 2)
    {
        StartLoading(loadingType);
        try
        {
            await Wait.Seconds(seconds);
            Send(new TriggerDestroyParticleTextualFeedbacks());
        }
        finally
        {
            FinishLoading(loadingType);
        }
    }
}
