using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>A window that opens by itself takes no tap at first: that was meant for what stood there before.</summary>
public static class FirstGlance
{
    const float Seconds = 0.6f;

    public static async Task Guard()
    {
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            await Wait.Seconds(Seconds);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }
    }
}
