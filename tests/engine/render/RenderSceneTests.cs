namespace Tests.Engine.Render;

public sealed class RenderSceneTests : WorldTest
{
    // a mesh that hasn't moved for 20 steps stands still
    const int StepsUntilStill = 25;

    // looks down at the origin from 40 metres in front of it
    static readonly CameraView cameraView = new(new Vector3(0, 10, 40), Vector3.Normalize(new Vector3(0, -1, -4)),
        VerticalFieldOfViewDegrees: 40, Near: 1, Far: 300);
    static readonly ModelLibrary library = CreateLibrary();

    static ModelLibrary CreateLibrary()
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", "model block\n  box #FFFFFF 2\n  part lid y 2\n    box #FF0000 1");
        return library;
    }

    static ModelView AddBlock(Vector3 position, int layer = 0) =>
        new SceneObject("block") { Position = position, Layer = layer }.Add<ModelView>(static view => (view.Library, view.ModelName) = (library, "block"));

    void SelectVisibleMeshes(int layerMask = -1) =>
        World.RenderScene.SelectVisible(cameraView, aspectRatio: 16 / 9f, pictureHeight: 720, RenderQuality.High, layerMask);

    int CountVisibleMeshes(int layerMask = -1)
    {
        SelectVisibleMeshes(layerMask);
        return World.RenderScene.GetVisibleInstances().InstanceCount;
    }

    [Theory]
    [InlineData(0, 0, 0, 1)]
    [InlineData(0, 0, 60, 0)] // behind the camera
    [InlineData(60, 0, 0, 0)] // too far to the right
    [InlineData(26, 0, 0, 1)] // at the right edge of the picture
    [InlineData(0, 0, -400, 0)] // too far away
    public void Only_models_in_the_camera_view_are_drawn(float x, float y, float z, int expectedCount)
    {
        AddBlock(new Vector3(x, y, z));
        Assert.Equal(expectedCount, CountVisibleMeshes());
    }

    [Fact]
    public void Model_is_drawn_according_to_its_layer_part_positions_and_active_state()
    {
        // the block is only visible to a camera that draws its layer
        const int blockLayer = 7, blockLayerMask = 1 << blockLayer;
        var block = AddBlock(Vector3.Zero, blockLayer);
        Assert.Equal(1, CountVisibleMeshes(layerMask: blockLayerMask));
        Assert.Equal(0, CountVisibleMeshes(layerMask: ~blockLayerMask));

        // a lid that is raised becomes a mesh of its own
        const int lidHeight = 2, raisedBy = 3;
        block.FindPart("lid")!.LocalPosition += new Vector3(0, raisedBy, 0);
        Assert.Equal(2, CountVisibleMeshes());
        var meshes = World.RenderScene.GetVisibleInstances().Instances.ToArray();
        Assert.Contains(lidHeight + raisedBy, meshes.Select(static mesh => (int)mesh.WorldMatrix.Translation.Y));

        // an inactive model has no meshes in the 3D scene
        block.Object.SetActive(false);
        Assert.Equal(0, CountVisibleMeshes());
        Assert.Equal(0, World.RenderScene.ItemCount);
    }

    [Fact]
    public void Shadows_of_still_objects_are_not_redrawn_while_others_move()
    {
        var scene = World.RenderScene;
        AddBlock(Vector3.Zero);
        var car = AddBlock(new Vector3(5, 0, 0));
        SelectVisibleMeshes(); // also updates the shadows

        // when the car moves, the shadows of the still objects are redrawn once without it
        Drive(5);
        var versionWithoutCar = scene.StillShadowVersion;
        Assert.Equal(1, scene.StillShadowCasters.InstanceCount);
        Assert.Equal(1, scene.MovingShadowCasters.InstanceCount);
        Drive(30);
        Assert.Equal(versionWithoutCar, scene.StillShadowVersion);

        // when it is parked, they are redrawn once with it
        StandStill();
        var versionWithCar = versionWithoutCar + 1;
        Assert.Equal(versionWithCar, scene.StillShadowVersion);
        Assert.Equal(2, scene.StillShadowCasters.InstanceCount);
        Assert.Equal(0, scene.MovingShadowCasters.InstanceCount);

        // a short change that is undone again, such as a bounce, doesn't redraw them
        car.Object.LocalScale = new Vector3(1.1f);
        SelectVisibleMeshes();
        car.Object.LocalScale = Vector3.One;
        StandStill();
        Assert.Equal(versionWithCar, scene.StillShadowVersion);

        void Drive(int steps)
        {
            for (; steps > 0; steps--)
            {
                car.Object.Position += new Vector3(0.3f, 0, 0);
                SelectVisibleMeshes();
            }
        }

        void StandStill()
        {
            for (var step = 0; step < StepsUntilStill; step++)
                SelectVisibleMeshes();
        }
    }

    [Fact]
    public void Object_that_swings_around_its_lower_end_takes_its_shadow_with_it()
    {
        var mast = AddBlock(Vector3.Zero);
        mast.Object.LocalScale = new(4);
        SelectVisibleMeshes();
        Assert.Equal(1, World.RenderScene.StillShadowCasters.InstanceCount);

        mast.Object.LocalEulerAngles = new(0, 0, 90);
        SelectVisibleMeshes();
        Assert.Equal(0, World.RenderScene.StillShadowCasters.InstanceCount);
        Assert.Equal(1, World.RenderScene.MovingShadowCasters.InstanceCount);
    }

    [Fact]
    public void Shadow_in_a_small_picture_of_one_object_follows_each_movement()
    {
        // a scene without a sky is a small picture of one object. In other scenes, a short movement doesn't redraw the shadow
        var scene = new RenderScene { HasSky = false };
        var model = library.GetModel("block");
        var block = scene.Add(model.GetDetailLevels(), model.GetPalette());
        UpdateShadows();

        const float newHeight = 0.1f;
        block.WorldMatrix = Matrix4x4.CreateTranslation(0, newHeight, 0);
        UpdateShadows();
        var shadowHeight = scene.StillShadowCasters.Instances[0].WorldMatrix.Translation.Y;
        Assert.Equal(newHeight, shadowHeight);

        void UpdateShadows() => scene.SelectVisible(cameraView, aspectRatio: 1, pictureHeight: 720, RenderQuality.High);
    }

    [Fact]
    public void Frame_with_moving_models_and_particles_allocates_no_memory()
    {
        // 200 blocks stand still, and one moves
        const int metresBetweenBlocks = 3;
        for (var row = 0; row < 10; row++)
            for (var column = 0; column < 20; column++)
                AddBlock(new Vector3((column - 10) * metresBetweenBlocks, 0, -row * metresBetweenBlocks));
        var movingBlock = AddBlock(Vector3.Zero).Object;
        new SceneObject("smoke").Add<ParticleEffect>(static particles => particles.Library = CreateSmokeLibrary());

        // the lists grow to their final size in the first frames
        RunFrames(200);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFrames(100)));

        void RunFrames(int count)
        {
            for (; count > 0; count--)
            {
                movingBlock.Position += new Vector3(0.01f, 0, 0);
                World.Step();
                SelectVisibleMeshes();
            }
        }
    }

    [Fact]
    public void Particle_effect_restarts_when_its_object_is_reactivated()
    {
        // the effect doesn't start by itself
        var smoke = new SceneObject("smoke").Add<ParticleEffect>(static particles =>
        {
            particles.Library = CreateSmokeLibrary();
            particles.PlaysOnEnable = false;
        });
        smoke.Play();
        StepWorld(60);
        Assert.NotEqual(0, smoke.LiveParticleCount);

        // an effect that was playing continues with new particles when its object is active again, without another call of Play
        smoke.Object.SetActive(false);
        smoke.Object.SetActive(true);
        Assert.Equal(0, smoke.LiveParticleCount);
        StepWorld(60);
        Assert.NotEqual(0, smoke.LiveParticleCount);

        // a stopped effect stays off, even if it is one that starts by itself
        smoke.PlaysOnEnable = true;
        smoke.Stop();
        smoke.Object.SetActive(false);
        smoke.Object.SetActive(true);
        StepWorld(60);
        Assert.Equal(0, smoke.LiveParticleCount);
    }

    /// <summary>Creates a library with the model that <see cref="ParticleStyle.Smoke"/> uses.</summary>
    static ModelLibrary CreateSmokeLibrary()
    {
        var library = new ModelLibrary();
        library.AddModels("test.model", "model puff\n  lump #FFFFFF 1 mid");
        return library;
    }
}
