namespace Tests.Game.Core.Ui;

public sealed class PortraitTests : UiTest
{
    /// <summary>Registers a picture or a model that is loaded when the test sets the returned result.</summary>
    TaskCompletionSource<object?> RegisterDelayedAsset(string address)
    {
        var loading = new TaskCompletionSource<object?>();
        World.Assets.Register(address, () => loading.Task);
        return loading;
    }

    [Fact]
    public void Character_portrait_loads_once_per_expression_and_is_released()
    {
        const string happyFace = "character-maya-happy[icon]", neutralFace = "character-maya-neutral[icon]";
        var loadedPictures = new List<string>();
        RegisterPicture(happyFace);
        RegisterPicture(neutralFace);
        RegisterPicture("character-maya-neutral[half]"); // no image needs this size, so it must not be loaded
        var person = Screen.Add<UICharacter>(person =>
        {
            person.characterFaceIcon = Screen.AddEmptyPicture(40);
            person.characterName = Screen.AddEmptyText();
        });

        // the happy face is requested twice; there is no sleepy face, so the neutral one must be shown instead
        ShowExpression(ExpressionType.HAPPY);
        ShowExpression(ExpressionType.HAPPY);
        ShowExpression(ExpressionType.SLEEPY);
        Assert.Equal([happyFace, neutralFace], loadedPictures);
        Assert.True(person.characterFaceIcon!.Object.IsActiveSelf);
        Assert.NotEmpty(person.characterName!.Content);

        // when the neutral face has replaced the happy one, only the neutral one is still loaded, and must be released with the character
        StepWorld(30);
        Assert.Equal(1, World.Assets.UnreleasedHandleCount);
        person.Destroy();
        Assert.Equal(0, World.Assets.UnreleasedHandleCount);

        void RegisterPicture(string address) => World.Assets.Register(address, () =>
        {
            loadedPictures.Add(address);
            return new Picture(4, 4);
        });

        void ShowExpression(ExpressionType expression)
        {
            person.FillCharacter(CharacterType.MAYA, expression).Forget();
            StepWorld(2);
        }
    }

    [Fact]
    public void Tab_icon_shows_the_last_requested_item_even_if_it_loads_first()
    {
        // requests the lamp first, and then the crown
        var lampFile = RegisterDelayedAsset("lamp_icon");
        var crownFile = RegisterDelayedAsset("crown_icon");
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

    /// <summary>Adds a view that shows one model at a time, and also draws a picture of it.</summary>
    ModelViewer AddModelViewer() => Screen.Add<ModelViewer>(viewer =>
    {
        viewer.container3DItem = new SceneObject("container");
        viewer.saveToTexture2d = true;
        viewer.targetCamera = Screen.AddChild("view").Add<Ui3DModelView>();
    });

    [Fact]
    public void Model_viewer_shows_only_the_last_requested_model()
    {
        // requests the vase first, and then the clock
        var vaseFile = RegisterDelayedAsset("vase");
        var clockFile = RegisterDelayedAsset("clock");
        var viewer = AddModelViewer();
        var vase = viewer.ShowModel("vase");
        var clock = viewer.ShowModel("clock");

        // the vase arrives last, and must not appear
        clockFile.SetResult((Func<SceneObject?, SceneObject>)CreateClock);
        StepWorld();
        vaseFile.SetResult((Func<SceneObject?, SceneObject>)CreateVase);
        StepWorld();
        Assert.Null(vase.Result);
        Assert.Single(viewer.container3DItem.Children);
        Assert.Same(viewer.spawnedItemModel, clock.Result);
        Assert.Equal("pocket_watch", viewer.targetCamera.ModelView.ModelName);
        Assert.True(viewer.GetBoundsWithChildren(clock.Result!).Size.Length() > 0.1f);

        // the viewer must also have drawn a picture of the clock
        var savedPicture = viewer.GetSavedTexture2d()!;
        Assert.Equal(256, savedPicture.Result.Width);

        static SceneObject CreateClock(SceneObject? parent)
        {
            var model = new SceneObject("clock", parent);
            model.Add<ModelView>(static view => view.ModelName = "pocket_watch");
            return model;
        }

        static SceneObject CreateVase(SceneObject? parent) => new("vase", parent);
    }

    [Fact]
    public void Model_viewer_stops_loading_if_the_model_does_not_exist()
    {
        var viewer = AddModelViewer();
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
        StartEffect(effect, controller, target);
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

    /// <summary>Starts an effect as the game does, which only knows its base class.</summary>
    static void StartEffect(ObjectEffectBase effect, ObjectEffectsController controller, EffectReferences target) =>
        effect.Initialize(controller, target, new LightEffectSettings());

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
