using Vantor.App;

namespace Vantor;

public sealed class LevelUpWays : IPageWays
{
    public IEnumerable<PageWay> Ways =>
    [
        new(LevelUpController.IN_LEVEL_UP_PAGE) { Prepare = static player => player.owedLevels.levels = [5] },
        new("level up that opens much") { Prepare = static player => player.owedLevels.levels = [14] },
    ];
}
