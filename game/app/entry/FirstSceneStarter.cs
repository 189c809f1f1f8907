namespace Vantor.App;

/// <summary>Lets a feature open another scene directly after the start of the game, for example the first auction.</summary>
public static class FirstSceneStarter
{
    /// <summary>Asks the features one after another until one opens another scene. Returns false if none does, or if one throws an exception.</summary>
    public static async Task<bool> TryStartFirstScene()
    {
        try
        {
            foreach (var launcher in ImplementationFinder.CreateAll<IFirstSceneLauncher>())
            {
                var hasOpenedScene = await launcher.TryLaunch();
                if (hasOpenedScene)
                    return true;
            }
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            VtrLogger.LogException(failure.Message, failure);
        }

        return false;
    }
}
