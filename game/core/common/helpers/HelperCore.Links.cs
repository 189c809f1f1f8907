namespace Vantor;

public static partial class HelperCore
{
    /// <summary>Shows the page of this game in the store.</summary>
    public static void GoToAppStore() => GameLinks.Open(GameLinks.Current.StorePage);
}
