namespace Tests.Game.Core.Common;

public sealed class ContainerTests : WorldTest
{
    [Fact]
    public void Data_container_is_found_by_type_or_by_id()
    {
        // there are settings for many statues, so each has an id
        var statue = new SettingsStatueBuildingScriptable("jewels");
        ScriptableObjectsLocatorManager.Instance.AddScriptableObjectInRuntime(statue);
        var statueReference = new AddressableScriptableReference<SettingsStatueBuildingScriptable>();
        Assert.Same(statue, statueReference.GetWithID("jewels"));

        // there is only one player, so the type is enough
        var playerReference = new AddressableScriptableReference<RuntimePlayerDataScriptable>();
        Assert.Same(GameData.Get<RuntimePlayerDataScriptable>(), playerReference.Get());
    }

    [Fact]
    public void Data_containers_are_reset_at_scene_start_even_if_one_fails()
    {
        // the wallet is a part of the player's data
        var wallet = GameData.Get<RuntimePlayerWalletScriptable>();
        wallet.Data.Coins = 5;
        Assert.Equal(5, GameData.Player.playerWallet.Coins);

        // the scene resets the wallet after two other containers: the first one fails, and settings can't be reset
        var settings = GameData.Get<SettingsTutorialsConfigScriptable>();
        var initialization = new RuntimeSystemInitializedScriptable("containers");
        new SceneObject("start").Add<RuntimeScriptablesController>(controller =>
        {
            controller.initializationState = initialization;
            controller.runtimeScriptablesList = [new FailingContainer(), settings, wallet];
        });
        StepWorld();

        // the wallet must be empty nevertheless, and the start must count as successful
        Assert.Equal(0, GameData.Player.playerWallet.Coins);
        Assert.True(initialization.Data.hasSuccessfullyInitialized);
    }

    sealed class FailingContainer : RuntimeScriptable<object>
    {
        public override void ResetScriptable() => throw new InvalidOperationException("on purpose");
    }
}
