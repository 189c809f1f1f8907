using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Waits and retries for routines and tasks.</summary>
public static partial class HelperCore
{
    const int FRAMES_BETWEEN_UPDATES = 15;

    /// <summary>True in one frame of fifteen: what polls, polls then.</summary>
    public static bool IsFrameToUpdate() => World.Current.Time.FrameCount % FRAMES_BETWEEN_UPDATES == 0;

    public static IEnumerator WaitAtLeastOneFrame(Action? callback)
    {
        yield return WaitEndOfFrame.One;
        callback?.Invoke();
    }

    public static Task WaitAtLeastOneFrame() => Wait.NextFrame();

    public static async Task WaitUntil(Func<bool> predicate)
    {
        while (!predicate())
            await WaitAtLeastOneFrame();
    }

    public static Task WaitEvent<T>() where T : GameEvent => new WaitForEvent<T>().Task;

    /// <summary>Tries until a result is accepted, <paramref name="retryCount"/> times at most; the last result counts anyway.</summary>
    public static async Task<T> RetryTask<T>(Func<Task<T>> taskFactoryFunc, Func<Task<T>, bool> completedWhenFunc, int retryCount, float delayTimeToRetryAgain)
    {
        while (true)
        {
            var task = taskFactoryFunc();
            var result = await task;
            if (completedWhenFunc(task) || --retryCount <= 0)
                return result;
            if (delayTimeToRetryAgain > 0)
                await Wait.Seconds(delayTimeToRetryAgain);
        }
    }

    /// <summary>Switches an object off and on again, so that its layout is made anew.</summary>
    public static IEnumerator RefreshGroup(SceneObject group)
    {
        yield return WaitEndOfFrame.One;
        group.SetActive(false);
        yield return WaitEndOfFrame.One;
        group.SetActive(true);
    }

    public static async Task TaskRefreshGroup(SceneObject group)
    {
        await WaitAtLeastOneFrame();
        group.SetActive(false);
        await WaitAtLeastOneFrame();
        group.SetActive(true);
    }

    /// <summary>Calls back when the server's clock reaches a date, whatever the speed of the game.</summary>
    public static IEnumerator DateTimeEvent(DateTime targetDate, Action? callback)
    {
        var left = targetDate - GameTimeController.GetServerCurrentTime();
        if (left > TimeSpan.Zero)
            yield return new WaitRealSeconds((float)left.TotalSeconds);
        callback?.Invoke();
    }

    /// <summary>Lets up to three dots grow behind a text, for ever; as many spaces before it keep it in its place.</summary>
    public static IEnumerator LoadStringAnimation(Text txt, string loadText, float frequencyAnimation)
    {
        for (var dots = 1; ; dots = (dots + 1) % 4)
        {
            txt.Content = new string(' ', dots) + loadText + new string('.', dots);
            yield return new WaitSeconds(frequencyAnimation);
        }
    }

    /// <summary>Covers the screen until the words that rise over it are gone.</summary>
    public static async Task WaitForParticlesTask(LoadingScreenType loadingType = LoadingScreenType.MINIMAL)
    {
        StartLoading(loadingType);
        try
        {
            await Wait.Seconds(2);
            Send(new TriggerDestroyParticleTextualFeedbacks());
        }
        finally
        {
            FinishLoading(loadingType);
        }
    }

    /// <summary>The same for a routine.</summary>
    public static IEnumerator WaitForParticles()
    {
        yield return WaitForParticlesTask();
    }
}
