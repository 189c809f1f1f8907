namespace Vantor;

/// <summary>Extension methods that open web pages outside the game.</summary>
public static class WebLinkExtensions
{
    extension(HelperCore)
    {
        /// <summary>Opens the game's page in the store.</summary>
        public static void GoToAppStore() => GameLinks.Open(GameLinks.Current.StorePageAddress);
    }
}
