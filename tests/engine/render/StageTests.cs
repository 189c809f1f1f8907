namespace Tests.Engine.Render;

public sealed class StageTests : WorldTest
{
    static readonly ModelLibrary library = CreateLibrary();
    static readonly CameraView cameraView = new(new Vector3(0, 10, 40), Vector3.Normalize(new Vector3(0, -1, -4)), 40, 1, 300);

    static ModelLibrary CreateLibrary()
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", "model block\n  box #FFFFFF 2\n  part lid y 2\n    box #FF0000 1");
        return library;
    }

    ModelView AddBlock(Vector3 position, int layer = 0) =>
        new SceneObject("block") { Position = position, Layer = layer }.Add<ModelView>(view => (view.Library, view.ModelName) = (library, "block"));

    void PrepareStage(int layerMask = -1) => World.RenderScene.SelectVisible(cameraView, 16 / 9f, 720, RenderQuality.High, layerMask);

    [Theory]
    [InlineData(0, 0, 0, 1)]
    [InlineData(0, 0, 60, 0)]
    [InlineData(60, 0, 0, 0)]
    [InlineData(26, 0, 0, 1)]
    [InlineData(0, 0, -400, 0)]
    public void Only_models_in_the_camera_view_are_drawn(float x, float y, float z, int expectedCount)
    {
        AddBlock(new Vector3(x, y, z));
        PrepareStage();
        Assert.Equal(expectedCount, World.RenderScene.GetVisibleInstances().InstanceCount);
    }

    [Fact]
    public void Model_is_drawn_according_to_its_layer_part_positions_and_active_state()
    {
        var block = AddBlock(Vector3.Zero, layer: 7);
        PrepareStage(1 << 7);
        Assert.Equal(1, World.RenderScene.GetVisibleInstances().InstanceCount);
        PrepareStage(~(1 << 7));
        Assert.Equal(0, World.RenderScene.GetVisibleInstances().InstanceCount);
        block.FindPart("lid")!.LocalPosition += new Vector3(0, 3, 0);
        PrepareStage();
        Assert.Equal(2, World.RenderScene.GetVisibleInstances().InstanceCount);
        Assert.Contains(5, World.RenderScene.GetVisibleInstances().Instances.ToArray().Select(static instance => (int)instance.WorldMatrix.M42));
        block.Object.SetActive(false);
        PrepareStage();
        Assert.Equal(0, World.RenderScene.GetVisibleInstances().InstanceCount);
        Assert.Equal(0, World.RenderScene.ItemCount);
    }

    [Fact]
    public void Shadows_of_still_objects_are_not_redrawn_while_others_move()
    {
        AddBlock(Vector3.Zero);
        var car = AddBlock(new Vector3(5, 0, 0));
        PrepareStage();
        Drive(5);
        var version = World.RenderScene.ShadowVersion;
        Assert.Equal(1, World.RenderScene.StillShadowCasters.InstanceCount);
        Assert.Equal(1, World.RenderScene.MovingShadowCasters.InstanceCount);
        Drive(30);
        Assert.Equal(version, World.RenderScene.ShadowVersion);
        for (var step = 0; step < 25; step++)
            PrepareStage();
        Assert.Equal(version + 1, World.RenderScene.ShadowVersion);
        Assert.Equal(2, World.RenderScene.StillShadowCasters.InstanceCount);
        Assert.Equal(0, World.RenderScene.MovingShadowCasters.InstanceCount);
        car.Object.LocalScale = new Vector3(1.1f);
        PrepareStage();
        car.Object.LocalScale = Vector3.One;
        for (var step = 0; step < 25; step++)
            PrepareStage();
        Assert.Equal(version + 1, World.RenderScene.ShadowVersion);

        // draws a small picture of a single object, in which the shadow of its lid must follow each movement
        var small = new RenderScene { HasSky = false };
        var lid = small.Add(library.GetModel("block").GetDetailLevels(), library.GetModel("block").GetPalette());
        small.SelectVisible(cameraView, 1, 720, RenderQuality.High);
        lid.WorldMatrix = Matrix4x4.CreateTranslation(0, 0.1f, 0);
        small.SelectVisible(cameraView, 1, 720, RenderQuality.High);
        Assert.Equal(0.1f, small.StillShadowCasters.Instances[0].WorldMatrix.M42);

        void Drive(int steps)
        {
            for (; steps > 0; steps--)
            {
                car.Object.Position += new Vector3(0.3f, 0, 0);
                PrepareStage();
            }
        }
    }

    [Fact]
    public void Frame_with_moving_models_and_particles_allocates_no_memory()
    {
        for (var index = 0; index < 200; index++)
            AddBlock(new Vector3(index % 20 * 3 - 30, 0, index / 20 * -3));
        var moving = AddBlock(Vector3.Zero).Object;
        new SceneObject("smoke").Add<ParticleEffect>(particles => particles.Library = CreatePuffLibrary());
        Run(200);
        Assert.Equal(0, MeasureAllocatedBytes(() => Run(100)));

        void Run(int frames)
        {
            for (; frames > 0; frames--)
            {
                moving.Position += new Vector3(0.01f, 0, 0);
                World.Step();
                PrepareStage();
            }
        }
    }

    [Fact]
    public void Particle_effect_restarts_when_its_object_is_reactivated()
    {
        var smoke = new SceneObject("smoke").Add<ParticleEffect>(static particles =>
            (particles.Library, particles.PlaysOnEnable) = (CreatePuffLibrary(), false));
        smoke.Play();
        StepWorld(60);
        Assert.NotEqual(0, smoke.LiveParticleCount);
        smoke.Object.SetActive(false);
        smoke.Object.SetActive(true);
        Assert.Equal(0, smoke.LiveParticleCount);
        StepWorld(60);
        Assert.NotEqual(0, smoke.LiveParticleCount);
    }

    static ModelLibrary CreatePuffLibrary()
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", "model puff\n  lump #FFFFFF 1 mid");
        return library;
    }
}
