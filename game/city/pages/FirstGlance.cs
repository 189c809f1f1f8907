using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>A window that opens by itself takes no tap at first: that was meant for what stood there before.</summary>
public static class FirstGlance
{
    const float Seconds = 0.6f;

    /// <summary>A price that happens to lie under the finger waits longer.</summary>
    const float SecondsOfPrice = 1;

    public static async Task Guard()
    {
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            await Wait.Seconds(Seconds);
            if (IsPriceBelow(World.Current.Input.Pointer))
                await Wait.Seconds(SecondsOfPrice);
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }
    }

    static bool IsPriceBelow(Vector2 finger)
    {
        var below = new List<SceneObject>();
        World.Current.Ui.Pointers.RaycastAll(finger, below);
        return below.Exists(static one => one.GetInParents<CostButtonUI>() is not null || one.GetInParents<IAPButton>() is not null || one.GetInParents<BuyButtonStore>() is not null);
    }
}
