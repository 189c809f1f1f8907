namespace Tests.Game.Core.Ui;

public sealed class PortraitTests : UiTest
{
    [Fact]
    public void Character_portrait_loads_once_per_expression_and_is_released()
    {
        // records which pictures are loaded
        var loads = new List<string>();
        foreach (var address in (string[])["character-maya-happy[icon]", "character-maya-neutral[icon]", "character-maya-neutral[half]"])
            World.Assets.Register(address, () =>
            {
                loads.Add(address);
                return new Picture(4, 4);
            });
        var person = Screen.Add<UICharacter>(person =>
        {
            person.characterFaceIcon = Screen.AddEmptyPicture(40);
            person.characterName = Screen.AddEmptyText();
        });

        // the same expression twice, and then one that has no picture, so that the neutral face is shown
        foreach (var face in (ExpressionType[])[ExpressionType.HAPPY, ExpressionType.HAPPY, ExpressionType.SLEEPY])
        {
            person.FillCharacter(CharacterType.MAYA, face).Forget();
            StepWorld(2);
        }

        Assert.Equal(["character-maya-happy[icon]", "character-maya-neutral[icon]"], loads);
        Assert.Equal(1, World.Assets.UnreleasedHandleCount);
        Assert.True(person.characterFaceIcon!.Object.IsActiveSelf);
        Assert.NotEmpty(person.characterName!.Content);

        // the last picture must be released with the character
        person.Destroy();
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);
    }

    [Fact]
    public void Tab_icon_shows_the_last_requested_item_even_if_it_loads_first()
    {
        // the test decides when each picture has loaded
        var lampFile = new TaskCompletionSource<object?>();
        var crownFile = new TaskCompletionSource<object?>();
        World.Assets.Register("lamp_icon", () => lampFile.Task);
        World.Assets.Register("crown_icon", () => crownFile.Task);

        // requests the lamp first, and then the crown
        var tab = (TabItemIcon)Screen.AddItemTabs(count: 1).tabs[0];
        tab.LoadIcon(new() { id = "lamp" }, hideItem: false).Forget();
        tab.LoadIcon(new() { id = "crown" }, hideItem: true).Forget();

        // the lamp arrives last, and must not replace the crown, which is hidden and therefore black
        var crownPicture = new Picture(2, 2);
        crownFile.SetResult(crownPicture);
        lampFile.SetResult(new Picture(1, 1));
        StepWorld(2);
        var icon = tab.icons[0];
        Assert.Equal(crownPicture, icon.Picture);
        Assert.Equal(Colour.Black, icon.Tint);

        // only the crown may still be loaded, until the tab is reset
        Assert.Equal(1, World.Assets.UnreleasedHandleCount);
        tab.ResetTab();
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);
    }

    [Fact]
    public void Model_viewer_shows_only_the_last_requested_model()
    {
        // the test decides when each model has loaded
        var vaseFile = new TaskCompletionSource<object?>();
        var clockFile = new TaskCompletionSource<object?>();
        World.Assets.Register("vase", () => vaseFile.Task);
        World.Assets.Register("clock", () => clockFile.Task);
        var viewer = Screen.Add<ModelViewer>(viewer =>
        {
            viewer.container3DItem = new SceneObject("container");
            viewer.saveToTexture2d = true;
            viewer.targetCamera = Screen.AddChild("view").Add<Ui3DModelView>();
        });

        // the vase is requested first, but arrives last, so it must not appear
        var vase = viewer.ShowModel("vase");
        var clock = viewer.ShowModel("clock");
        clockFile.SetResult((Func<SceneObject?, SceneObject>)(static parent =>
            new SceneObject("clock", parent).Add<ModelView>(static view => view.ModelName = "pocket_watch").Object));
        StepWorld();
        vaseFile.SetResult((Func<SceneObject?, SceneObject>)(static parent => new SceneObject("vase", parent)));
        StepWorld();
        Assert.Null(vase.Result);
        Assert.Single(viewer.container3DItem.Children);
        Assert.Same(viewer.spawnedItemModel, clock.Result);
        Assert.Equal("pocket_watch", viewer.targetCamera.ModelView.ModelName);
        Assert.True(viewer.GetBoundsWithChildren(clock.Result!).Size.Length() > 0.1f);

        // the viewer also draws a picture of the model
        var savedPicture = viewer.GetSavedTexture2d()!;
        Assert.Equal(256, savedPicture.Result.Width);

        // a model that doesn't exist must not leave the viewer in its loading state
        var missingModel = viewer.ShowModel("nothing");
        StepWorld();
        Assert.Null(missingModel.Result);
        Assert.False(viewer.isLoading);
    }

    [Fact]
    public void Object_effect_follows_its_target_until_it_is_removed()
    {
        var effect = AddBox(Screen, "light", new(10)).Add<LightEffect>();
        var target = new EffectReferences();
        var controller = Screen.Add<ObjectEffectsController>();

        // the effect must move to its target at the start, and again when the target has moved
        EffectSettingsBase settings = new LightEffectSettings(); // with a variable of the base type, Initialize also moves the effect
        effect.Initialize(controller, target, settings);
        Assert.Equal(1, effect.MoveCount);
        ReportTargetMovement();
        Assert.Equal(2, effect.MoveCount);

        // once removed, the effect must not move any more; removing it twice must cause no error
        effect.RemoveEffect();
        effect.RemoveEffect();
        ReportTargetMovement();
        Assert.Equal(2, effect.MoveCount);
        Assert.False(effect.isListeningEvents);

        // a removed effect can be destroyed without an error, too
        effect.Object.Destroy();

        void ReportTargetMovement() => target.targetValues.TriggerValueChange();
    }

    sealed class ModelViewer : Element3DUIBase
    {
        public Task<SceneObject?> ShowModel(string address) => Load3DObject(address);
    }

    sealed class LightEffectSettings : EffectSettings<LightEffectSettings>
    {
        public override string GetDefaultAssetName() => "LightEffect";
    }

    sealed class LightEffect : ObjectEffect<LightEffectSettings>
    {
        public int MoveCount;

        protected override void OnTargetValueChange(TargetValues targetValues) => MoveCount++;
    }
}
