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
            QueueSettings = (QueuedPageKind.Important, Priority: 10),
        });
    }
}
