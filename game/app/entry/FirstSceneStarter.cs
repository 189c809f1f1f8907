namespace Vantor.App;

/// <summary>Lets a feature open another scene directly after the start of the game, for example the first auction.</summary>
public static class FirstSceneStarter
{
    /// <summary>Returns whether a feature has opened another scene. At most one feature does this.</summary>
    public static async Task<bool> TryStartFirstScene()
    {
        try
        {
            foreach (var launcher in ImplementationFinder.CreateAll<IFirstSceneLauncher>())
                if (await launcher.TryLaunch())
                    return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            VtrLogger.LogException(failure.Message, failure);
        }

        return false;
    }
}
