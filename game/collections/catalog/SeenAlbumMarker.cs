using Vantor.App;

namespace Vantor.UI;

/// <summary>Marks all items in the album as seen if a player with an advanced game comes to a new device. Only later items have a badge then.</summary>
sealed class SeenAlbumMarker : ISeenHintsMarker
{
    // waits for the city, because the album is loaded together with it
    public void MarkHintsSeen() => EventManager.Instance.AddListenerOnce<OnEndLoadGameSystems>(static _ => CatalogMenuView.MarkAllSeen());
}
