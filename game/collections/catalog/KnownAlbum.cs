using Vantor.App;

namespace Vantor.UI;

/// <summary>Whoever has come some way has looked through his album: there only what he finds from now on is new.</summary>
sealed class KnownAlbum : IFirstTimes
{
    // the album comes with the town
    public void MarkSeen() => EventManager.Instance.AddListenerOnce<OnEndLoadGameSystems>(static _ => CatalogMenuView.MarkAllSeen());
}
