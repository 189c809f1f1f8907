using Vantor.App;

namespace Vantor;

public sealed class PlayerLevelUpPageRoutes : IPageRoutes
{
    public IEnumerable<PageRoute> Routes =>
    [
        new(LevelUpController.IN_LEVEL_UP_PAGE) { PrepareTestPlayer = static player => player.owedLevels.levels = [5] },
        new("level up that opens much") { PrepareTestPlayer = static player => player.owedLevels.levels = [14] },
    ];
}
