using Tests.Game.City;

namespace Tests.Game.Scenes;

/// <summary>Tests buildings with a 3D room as their interior. The room of these tests has six slots in a row.</summary>
public sealed class RoomTests : CityGameTest
{
    const BuildingType RoomBuilding = BuildingType.COLLEGE;
    const float SlotSpacing = 2;

    static readonly string roomPage = BuildingPageRegistry.GetPageName(RoomBuilding, "trial"), roomScene = RoomRegistry.GetSceneName(RoomBuilding, "trial");

    public RoomTests()
    {
        RoomMenu.FailsToLoad = false;
        RoomRegistry.RegisterRoom(World, RoomBuilding, new Lighting(),
            static scene => scene.Add<RoomInterior>(inside => inside.camera = scene.AddCamera(new(0, 2.4f, 7), new(0, 1, 0))), static (canvas, room) =>
            {
                var menu = canvas.AddChild("menu").FillParent();
                var row = RoomSlotRow.Build(menu, room.Object, room.camera, SlotSpacing, slotMetresAboveAnchor: 1.4f);
                for (var slotIndex = 0; slotIndex < 6; slotIndex++)
                {
                    row.SlotsParent.AddChild($"slot {slotIndex}").Rect!.PlaceAtAnchor(default, new(180, 240));
                    row.GetSlotAnchor(slotIndex);
                }

                return menu.Add<RoomMenu>(component => component.slotRow = row);
            }, "trial");
    }

    RoomMenu StartInRoom()
    {
        StartInCity();
        return EnterRoom();
    }

    RoomMenu EnterRoom()
    {
        Send(new TriggerChangePage(roomPage));
        RunUntil(static () => World.Current.Scenes.Find<RoomMenu>() is { fillCount: > 0 });
        RunSeconds(1.5f);
        return World.Scenes.Find<RoomMenu>()!;
    }

    [Theory]
    [InlineData(0, 2.4f)]
    [InlineData(-2.1f, 1.6f)]
    [InlineData(1.8f, 3.3f)]
    public void Room_slots_stay_above_their_anchors_at_any_scroll_position_or_resolution(float cameraX, float cameraHeight)
    {
        var row = StartInRoom().slotRow;
        var eye = row.camera.Object;
        (eye.LocalPosition, eye.LocalRotation) = (new(cameraX, cameraHeight, 7.1f), Maths.DirectionToRotation(new(-cameraX, 1 - cameraHeight, -7.1f)));
        row.frontRowSlotCount = 2;
        row.backRowDistance = 0.7f;
        foreach (var screen in (Vector2[])[new(1280, 720), new(1024, 768), new(2560, 1080)])
        {
            World.Ui.ScreenSizeInPixels = screen;
            StepWorld(3);
            foreach (var scrollFraction in (float[])[0, 0.4f, 1])
            {
                row.scroll.ScrollPosition = new(scrollFraction, 1);
                StepWorld(2);
                for (var slotIndex = 0; slotIndex < 6; slotIndex++)
                {
                    var screenPosition = World.Cameras.WorldToScreen(row.GetSlotAnchor(slotIndex).Position
                        + new Vector3(0, row.slotMetresAboveAnchor, slotIndex < 2 ? 0 : -row.backRowDistance));
                    Assert.True(Vector2.Distance(new(screenPosition.X, screenPosition.Y), row.SlotsParent.Children[slotIndex].Rect!.WorldBounds.Centre) < 1.5f,
                        $"slot {slotIndex} isn't above its anchor at scroll position {scrollFraction} on {screen}");
                }

                // at each end of the row, the last slot must be visible completely
                var view = row.scroll.Rect.WorldBounds;
                Assert.True(scrollFraction > 0 || row.SlotsParent.Children[0].Rect!.WorldBounds.Min.X >= view.Min.X, $"the first slot is cut off on {screen}");
                Assert.True(scrollFraction < 1 || row.SlotsParent.Children[^1].Rect!.WorldBounds.Max.X <= view.Max.X, $"the last slot is cut off on {screen}");
            }
        }
    }

    [Fact]
    public void City_is_hidden_while_a_room_is_open_and_shown_again_afterwards()
    {
        var menu = StartInRoom();
        Assert.True(World.Scenes.Find(GameSceneNames.City) is null || World.Scenes.FindAll<CityBuildingRootTag>().Count == 0);
        menu.Close();
        RunUntil(() => IsCityIdle && World.Scenes.Find(roomScene) is null);
        RunSeconds(1);
        Assert.True(World.Scenes.FindObject("city page")!.Get<UIPage>()!.IsPageEnabled(), "the city page isn't open");
        Assert.NotEmpty(World.Scenes.FindAll<CityBuildingRootTag>());
    }

    [Fact]
    public void Opening_a_room_while_dragging_the_city_does_not_lock_taps()
    {
        StartInCity();
        var from = World.Ui.ScreenSizeInPixels / 2;
        var input = GameData.InputState;
        World.Input.AddEvent(new InputEvent(InputKind.PointerDown, from));
        for (var distance = 9; distance < 90; distance += 9)
        {
            StepWorld(1);
            World.Input.AddEvent(new InputEvent(InputKind.PointerMove, from + new Vector2(distance, 0)));
        }

        RunUntil(() => input.moveCameraLockInputs);
        Send(new TriggerChangePage(roomPage));
        RunUntil(static () => World.Current.Scenes.Find<RoomMenu>() is { fillCount: > 0 });
        World.Input.AddEvent(new InputEvent(InputKind.PointerUp, from));
        RunSeconds(1);
        Assert.False(input.moveCameraLockInputs);
    }

    [Fact]
    public void Label_of_an_object_behind_the_camera_stays_just_outside_the_screen()
    {
        var menu = StartInRoom();
        var eye = menu.slotRow.camera.Object;
        var parent = new SceneObject("place", eye);
        var sign = menu.Object.AddChild("sign");
        sign.Add<WorldPositionFollower>(pin => pin.target = parent);

        // moves the object past the camera, from 4 metres in front of it to 4 metres behind it
        for (var ahead = 4f; ahead > -4; ahead -= 0.0625f)
        {
            parent.LocalPosition = new(0.1f, 0, ahead);
            StepWorld(1);
            var signPosition = sign.Position;
            var screen = World.Ui.ScreenSizeInPixels;
            Assert.True(MathF.Abs(signPosition.X) <= 1.5f * screen.X && MathF.Abs(signPosition.Y) <= 1.5f * screen.Y, $"{signPosition}, {ahead} m ahead");
            if (MathF.Abs(ahead) > 0.5f)
                Assert.Equal(ahead > 0, signPosition.X > 0 && signPosition.X < screen.X);
        }
    }

    [Fact]
    public void City_music_and_ambience_resume_when_the_player_leaves_a_room()
    {
        StartInCity();
        var sounds = World.Scenes.Find<AudioController>()!;
        var music = sounds.audioListDictionary[AudioList.MAIN_BGM];
        var air = sounds.audioListDictionary[AudioList.MAIN_AMBIENCE];

        void IsCityHeard()
        {
            RunSeconds(2);
            Assert.Equal(music, sounds.bgmSource.Clip);
            Assert.True(sounds.bgmSource.IsPlaying);
            Assert.Single(sounds.ambienceSources, source => source.IsPlaying && source.Clip == air);
        }

        IsCityHeard();
        var menu = EnterRoom();
        Assert.DoesNotContain(sounds.ambienceSources, static source => source.IsPlaying);
        Send(new TriggerAudio(new PlayAudioData { audioClip = AudioList.MAIN_AUCTION, audioType = AudioType.BGM }));
        RunSeconds(2);
        Assert.NotEqual(music, sounds.bgmSource.Clip);

        menu.Close();
        RunUntil(() => IsCityIdle && World.Scenes.Find(roomScene) is null);
        IsCityHeard();
    }

    [Fact]
    public void Changing_the_language_in_a_room_keeps_the_room_open()
    {
        StartInRoom();
        StringTables.Language = "de";
        RunSeconds(5);
        Assert.Single(World.Scenes.Loaded, static loadedScene => loadedScene.Name == roomScene);
        World.Scenes.Find<RoomMenu>()!.Close();
        RunUntil(() => IsCityIdle && World.Scenes.Find(roomScene) is null);
    }

    [Fact]
    public void A_room_that_cannot_load_leads_back_to_the_city()
    {
        expectsErrors = true;
        StartInCity();
        expectsErrors = RoomMenu.FailsToLoad = true;
        Send(new TriggerChangePage(roomPage));
        RunUntil(() => World.Scenes.Find(roomScene) is not null);
        RunUntil(() => IsCityIdle && World.Scenes.Find(roomScene) is null);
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
