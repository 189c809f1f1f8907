namespace Tests.Game.Core.Common;

public sealed class ContainerTests : WorldTest
{
    [Fact]
    public void Data_container_is_found_by_type_or_by_id()
    {
        var statue = new SettingsStatueBuildingScriptable("jewels");
        ScriptableObjectsLocatorManager.Instance.AddScriptableObjectInRuntime(statue);
        Assert.Same(statue, new AddressableScriptableReference<SettingsStatueBuildingScriptable>().GetWithID("jewels"));
        Assert.Same(
            GameData.Get<RuntimePlayerDataScriptable>(),
            new AddressableScriptableReference<RuntimePlayerDataScriptable>().Get());
    }

    [Fact]
    public void Data_containers_are_reset_at_scene_start_even_if_one_fails()
    {
        // the wallet is a part of the player's data
        var wallet = GameData.Get<RuntimePlayerWalletScriptable>();
        wallet.Data.Coins = 5;
        Assert.Equal(5, GameData.Player.playerWallet.Coins);

        // settings in the list must be ignored
        var initialization = new RuntimeSystemInitializedScriptable("containers");
        new SceneObject("start").Add<RuntimeScriptablesController>(controller =>
        {
            controller.initializationState = initialization;
            controller.runtimeScriptablesList = [new FailingContainer(), GameData.Get<SettingsTutorialsConfigScriptable>(), wallet];
        });
        StepWorld();
        Assert.Equal(0, GameData.Player.playerWallet.Coins);
        Assert.True(initialization.Data.hasSuccessfullyInitialized);
    }

    sealed class FailingContainer : RuntimeScriptable<object>
    {
        public override void ResetScriptable() => throw new InvalidOperationException("on purpose");
    }
}
