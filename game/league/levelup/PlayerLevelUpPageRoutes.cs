using Vantor.App;

namespace Vantor;

public sealed class PlayerLevelUpPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new(LevelUpController.IN_LEVEL_UP_PAGE) { PreparePlayer = static player => player.owedLevels.levels = [5] },
        new("level up that opens much") { PreparePlayer = static player => player.owedLevels.levels = [14] },
    ];
}
