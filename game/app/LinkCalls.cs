namespace Vantor;

/// <summary>Ways out of the game.</summary>
public static class LinkCalls
{
    extension(HelperCore)
    {
        /// <summary>Shows the page of this game in the store.</summary>
        public static void GoToAppStore() => GameLinks.Open(GameLinks.Current.StorePage);
    }
}
