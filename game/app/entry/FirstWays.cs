namespace Vantor.App;

/// <summary>Lets a feature lead the player on from the city at once, for example to his first auction.</summary>
public static class FirstWays
{
    public static async Task<bool> Lead()
    {
        try
        {
            foreach (var way in Kinds.Make<IFirstWay>())
                if (await way.Lead())
                    return true;
        }
        catch (Exception failure) when (failure is not OperationCanceledException)
        {
            VtrLogger.LogException(failure.Message, failure);
        }
        return false;
    }
}
