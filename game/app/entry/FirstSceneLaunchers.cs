namespace Vantor.App;

/// <summary>Lets a feature lead the player on from the city at once, for example to his first auction.</summary>
public static class FirstSceneLaunchers
{
    public static async Task<bool> TryLaunch()
    {
        try
        {
            foreach (var way in Kinds.CreateAll<IFirstSceneLauncher>())
                if (await way.TryLaunch())
                    return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            VtrLogger.LogException(failure.Message, failure);
        }
        return false;
    }
}
