namespace Vantor;

/// <summary>Adds the celebration of new player levels to the city.</summary>
public sealed class PlayerLevelUpFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<LevelUpController>(world);
        ScenePages.AddPage(world, new(LevelUpController.IN_LEVEL_UP_PAGE, LevelUpFX.Build)
        {
            IsPopup = true,
            KeepsTopBar = true,

            // the page opens by itself; waiting pages with a lower number open before it
            QueueSettings = (QueuedPageKind.Important, Priority: 10),
        });
    }
}
