using Vantor.App;

namespace Vantor;

public sealed class LevelUpWays : IPageWays
{
    public IEnumerable<PageWay> Ways => [new("level up") { Prepare = static player => player.owedLevels.levels = [4, 5] }];
}
