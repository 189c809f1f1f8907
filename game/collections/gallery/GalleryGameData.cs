namespace Vantor;

public static class GalleryGameData
{
    extension(GameData)
    {
        /// <summary>The player's galleries as the server last sent them, and which of them is open.</summary>
        public static RuntimeGalleryData Galleries => GameData.Get<RuntimeGalleryScriptable>().Data;
    }
}
