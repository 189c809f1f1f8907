using Vantor.App;

namespace Vantor.UI;

/// <summary>
/// Marks all items in the album as seen when an existing player starts the game on a new device. Only items that are found later then have a badge.
/// </summary>
sealed class AlbumOneTimeHints : IOneTimeHints
{
    // waits until the city is loaded, because the album's data is loaded together with it
    public void MarkAllHintsAsSeen() => EventManager.Instance.AddListenerOnce<OnEndLoadGameSystems>(static _ => CatalogMenuView.MarkAllItemsAsSeen());
}
