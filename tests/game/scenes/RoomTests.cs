using Tests.Game.City;

namespace Tests.Game.Scenes;

/// <summary>Tests buildings with a 3D room as their interior. The room of these tests has six slots in a row.</summary>
public sealed class RoomTests : CityGameTest
{
    const BuildingType RoomBuilding = BuildingType.COLLEGE;
    /// <summary>Distinguishes the room of these tests from the building's normal room.</summary>
    const string RoomVariant = "trial";
    const int SlotCount = 6;
    const float MetresBetweenSlots = 2;

    static readonly string roomPage = BuildingPageRegistry.GetPageName(RoomBuilding, RoomVariant);
    static readonly string roomScene = RoomRegistry.GetSceneName(RoomBuilding, RoomVariant);

    public RoomTests()
    {
        RoomMenu.FailsToLoad = false;
        RoomRegistry.RegisterRoom(World, RoomBuilding, new Lighting(), BuildInterior, BuildMenu, RoomVariant);
    }

    static RoomInterior BuildInterior(SceneObject scene) =>
        scene.Add<RoomInterior>(interior => interior.camera = scene.AddCamera(new(0, 2.4f, 7), new(0, 1, 0)));

    /// <summary>Builds the room's menu, with a row of slots above the objects in the room.</summary>
    static RoomMenu BuildMenu(SceneObject canvas, RoomInterior room)
    {
        var menu = canvas.AddChild("menu").FillParent();
        var row = RoomSlotRow.Build(menu, room.Object, room.camera, MetresBetweenSlots, slotMetresAboveAnchor: 1.4f);
        for (var slotIndex = 0; slotIndex < SlotCount; slotIndex++)
        {
            row.SlotsParent.AddChild($"slot {slotIndex}").Rect!.PlaceAtAnchor(default, new(180, 240));

            // creates the object in the room above which the slot appears
            row.GetOrCreateSlotAnchor(slotIndex);
        }

        return menu.Add<RoomMenu>(component => component.slotRow = row);
    }

    RoomMenu StartInRoom()
    {
        StartInCity();
        return EnterRoom();
    }

    RoomMenu EnterRoom()
    {
        OpenRoomPage();
        RunSeconds(1.5f);
        return World.Scenes.Find<RoomMenu>()!;
    }

    /// <summary>Opens the room, and waits until its menu is filled.</summary>
    void OpenRoomPage()
    {
        Send(new TriggerChangePage(roomPage));
        RunUntil(static () => World.Current.Scenes.Find<RoomMenu>() is { fillCount: > 0 });
    }

    void RunUntilBackInCity() => RunUntil(() => IsCityIdle && World.Scenes.Find(roomScene) is null);

    /// <param name="cameraX">How many metres the camera is moved sideways.</param>
    [Theory]
    [InlineData(0, 2.4f)]
    [InlineData(-2.1f, 1.6f)]
    [InlineData(1.8f, 3.3f)]
    public void Room_slots_stay_above_their_anchors_at_any_scroll_position_or_resolution(float cameraX, float cameraHeight)
    {
        var row = StartInRoom().slotRow;

        // turns the camera to the middle of the room
        var roomCentre = new Vector3(0, 1, 0);
        var camera = row.camera.Object;
        camera.LocalPosition = new(cameraX, cameraHeight, 7.1f);
        camera.LocalRotation = Maths.DirectionToRotation(roomCentre - camera.LocalPosition);

        // the first two slots stand in the front row
        row.frontRowSlotCount = 2;
        row.backRowDistance = 0.7f;

        foreach (var screen in (Vector2[])[new(1280, 720), new(1024, 768), new(2560, 1080)])
        {
            World.Ui.ScreenSizeInPixels = screen;
            StepWorld(3);

            // at the left end of the row, the first slot must be visible completely
            ScrollAndAssertSlotPositions(row, scrollFraction: 0);
            var firstSlot = row.SlotsParent.Children[0].Rect!.WorldBounds;
            Assert.True(firstSlot.Min.X >= row.scroll.Rect.WorldBounds.Min.X, $"the first slot is cut off on {screen}");

            ScrollAndAssertSlotPositions(row, scrollFraction: 0.4f);

            // at the right end of the row, the last slot must be visible completely
            ScrollAndAssertSlotPositions(row, scrollFraction: 1);
            var lastSlot = row.SlotsParent.Children[^1].Rect!.WorldBounds;
            Assert.True(lastSlot.Max.X <= row.scroll.Rect.WorldBounds.Max.X, $"the last slot is cut off on {screen}");
        }
    }

    /// <summary>Scrolls the row, and checks that each slot appears above its anchor, an object in the room.</summary>
    /// <param name="scrollFraction">0 scrolls to the left end of the row, and 1 to the right end.</param>
    void ScrollAndAssertSlotPositions(RoomSlotRow row, float scrollFraction)
    {
        row.scroll.ScrollPosition = new(scrollFraction, 1);
        StepWorld(2);
        for (var slotIndex = 0; slotIndex < SlotCount; slotIndex++)
        {
            var slotCentre = row.SlotsParent.Children[slotIndex].Rect!.WorldBounds.Centre;
            var pixelsFromExpectedCentre = Vector2.Distance(GetExpectedSlotCentre(row, slotIndex), slotCentre);
            Assert.True(pixelsFromExpectedCentre < 1.5f,
                $"slot {slotIndex} isn't above its anchor at scroll position {scrollFraction} on {World.Ui.ScreenSizeInPixels}");
        }
    }

    /// <summary>Returns the pixel at which the camera shows the point that the slot must cover. This point is in the room, above the slot's anchor.</summary>
    Vector2 GetExpectedSlotCentre(RoomSlotRow row, int slotIndex)
    {
        var isInFrontRow = slotIndex < row.frontRowSlotCount;
        var offset = new Vector3(0, row.slotMetresAboveAnchor, isInFrontRow ? 0 : -row.backRowDistance);
        var pixel = World.Cameras.WorldToScreen(row.GetOrCreateSlotAnchor(slotIndex).Position + offset);
        return new(pixel.X, pixel.Y);
    }

    [Fact]
    public void Slot_row_scrolls_to_a_hidden_slot_but_not_to_a_visible_one()
    {
        var row = StartInRoom().slotRow;

        // only the first slots are visible in a tall window
        World.Ui.ScreenSizeInPixels = new(720, 1280);
        StepWorld(3);
        ScrollTo(0);
        Assert.Equal(0, row.scroll.ScrollOffset.X);

        ScrollTo(SlotCount - 1);
        var lastSlot = row.SlotsParent.Children[^1].Rect!.WorldBounds;
        Assert.InRange(lastSlot.Max.X, 0, World.Ui.ScreenSizeInPixels.X);

        void ScrollTo(int index) => WaitForTask(row.ScrollToSlotIfHidden(row.SlotsParent.Children[index], index, seconds: 0.1f));
    }

    [Fact]
    public void City_is_hidden_while_a_room_is_open_and_shown_again_afterwards()
    {
        var menu = StartInRoom();

        // the buildings of the city must be inactive now, and FindAll only finds active objects
        Assert.Empty(World.Scenes.FindAll<CityBuildingRootTag>());

        // the page and the buildings of the city must be visible again
        menu.Close();
        RunUntilBackInCity();
        RunSeconds(1);
        Assert.True(World.Scenes.FindObject("city page")!.Get<UIPage>()!.IsPageEnabled(), "the city page isn't open");
        Assert.NotEmpty(World.Scenes.FindAll<CityBuildingRootTag>());
    }

    [Fact]
    public void Opening_a_room_while_dragging_the_city_does_not_lock_taps()
    {
        StartInCity();
        var inputState = GameData.InputState;

        // drags the city to the right, which locks taps on buildings until the finger is lifted
        var dragStart = World.Ui.ScreenSizeInPixels / 2;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, dragStart));
        for (var draggedPixels = 9; draggedPixels < 90; draggedPixels += 9)
        {
            StepWorld(1);
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, dragStart + new Vector2(draggedPixels, 0)));
        }

        RunUntil(() => inputState.moveCameraLockInputs);

        // the finger is only lifted when the room is already open
        OpenRoomPage();
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, dragStart));
        RunSeconds(1);
        Assert.False(inputState.moveCameraLockInputs);
    }

    [Fact]
    public void Label_of_an_object_behind_the_camera_stays_just_outside_the_screen()
    {
        var menu = StartInRoom();
        var followedObject = new SceneObject("place", parent: menu.slotRow.camera.Object);
        var label = menu.Object.AddChild("sign");
        label.Add<WorldPositionFollower>(follower => follower.target = followedObject);

        // moves the object past the camera in small steps, from 4 metres in front of it to 4 metres behind it
        for (var metresAhead = 4f; metresAhead > -4; metresAhead -= 0.0625f)
        {
            followedObject.LocalPosition = new(0.1f, 0, metresAhead);
            StepWorld(1);

            // the label must never be far away from the screen
            var position = label.Position;
            var maxDistance = 1.5f * World.Ui.ScreenSizeInPixels;
            var isNearScreen = MathF.Abs(position.X) <= maxDistance.X && MathF.Abs(position.Y) <= maxDistance.Y;
            Assert.True(isNearScreen, $"the label is at {position} when the object is {metresAhead} m ahead");

            // it must be on the screen exactly while the object is in front of the camera. Beside the camera, both is allowed
            var isOnScreen = position.X > 0 && position.X < World.Ui.ScreenSizeInPixels.X;
            if (metresAhead > 0.5f)
                Assert.True(isOnScreen);
            if (metresAhead < -0.5f)
                Assert.False(isOnScreen);
        }
    }

    [Fact]
    public void City_music_and_ambience_resume_when_the_player_leaves_a_room()
    {
        StartInCity();
        var sounds = World.Scenes.Find<AudioController>()!;
        var cityMusic = sounds.audioListDictionary[AudioList.MAIN_BGM];
        var cityAmbience = sounds.audioListDictionary[AudioList.MAIN_AMBIENCE];
        AssertCityIsHeard();

        // plays other music in the room
        var menu = EnterRoom();
        Assert.DoesNotContain(sounds.ambienceSources, static source => source.IsPlaying);
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.MAIN_AUCTION, audioType = AudioType.BGM }));
        RunSeconds(2);
        Assert.NotEqual(cityMusic, sounds.bgmSource.Clip);

        menu.Close();
        RunUntilBackInCity();
        AssertCityIsHeard();

        void AssertCityIsHeard()
        {
            RunSeconds(2);
            Assert.Equal(cityMusic, sounds.bgmSource.Clip);
            Assert.True(sounds.bgmSource.IsPlaying);
            Assert.Single(sounds.ambienceSources, source => source.IsPlaying && source.Clip == cityAmbience);
        }
    }

    [Fact]
    public void Changing_the_language_in_a_room_keeps_the_room_open()
    {
        StartInRoom();
        StringTables.Language = "de";
        RunSeconds(5);
        Assert.Single(World.Scenes.Loaded, static loadedScene => loadedScene.Name == roomScene);

        // the player must still be able to leave the room
        World.Scenes.Find<RoomMenu>()!.Close();
        RunUntilBackInCity();

        // the city's pages were created again, too. Those that show items must still have the containers for their 3D models
        Assert.DoesNotContain(World.Scenes.FindAll<Item3DUI>(withInactive: true), static view => view.container3DItem.IsDestroyed);
    }

    [Fact]
    public void A_room_that_cannot_load_leads_back_to_the_city()
    {
        StartInCity();

        // the room's scene appears, but its menu fails to load and logs an error
        RoomMenu.FailsToLoad = true;
        expectsErrors = true;
        Send(new TriggerChangePage(roomPage));
        RunUntil(() => World.Scenes.Find(roomScene) is not null);

        // the game must return to the city by itself, and show the buildings there again
        RunUntilBackInCity();
        Assert.NotEmpty(World.Scenes.FindAll<CityBuildingRootTag>());
    }

    sealed class RoomInterior : Component
    {
        public VirtualCamera camera = null!;
    }

    sealed class RoomMenu : BaseBuildingMenu
    {
        public static bool FailsToLoad;
        public RoomSlotRow slotRow = null!;
        public int fillCount;

        public override Task Load() => FailsToLoad ? Task.FromException(new InvalidOperationException("no records")) : Task.CompletedTask;

        public override void FillMenu() => fillCount++;
    }
}
