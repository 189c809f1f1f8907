using Vantor.App;

namespace Vantor;

/// <summary>Panels of the map, as players of some levels see them.</summary>
public sealed class MapWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        Panel("map los angeles", "Auction_Core_1", 1),
        Panel("map denver", "Auction_Core_7", 12),
        Panel("map detroit", "Auction_Core_13", 42),
        Panel("map set at 5", "Collection_garage_band", 5),
        Panel("map set at 25", "Collection_garage_band", 25),
        Panel("map set at 45", "Collection_garage_band", 45),
        Panel("map season", "Season_winter", 9),
    ];

    static PageWay Panel(string name, string pin, int level) => new(name, async () =>
    {
        await PageTrip.Open(MapPages.Map);
        Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.GetPinOnMap(pin)!.EnterPinPreAction();
    })
    {
        Prepare = player => player.playerStatus.level = level,
    };
}
