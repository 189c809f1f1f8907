namespace Vantor;

/// <summary>Builds the scene that holds the controllers of a gallery. The rooms themselves are in a separate scene.</summary>
static class GalleryScene
{
    const int LabelSortOrder = 50;

    static GallerySceneObjects State => World.Current.GetSingleton<GallerySceneObjects>();

    public static GalleryView CurrentGalleryView => State.CurrentGalleryView!;

    public static SkinsMenu Skins => State.SkinsMenu!;

    public static List<ParticleEffect> ConfettiEffects => State.ConfettiEffects;

    public static void BuildScene(SceneObject parent)
    {
        GalleryRoomFactory.RegisterRooms(parent.World.Assets);

        var labels = Canvas.Create("labels", LabelSortOrder, parent).Object;
        State.SkinsMenu = parent.Add<SkinsMenu>(static menu => menu.howToPlayType = "room");
        State.CurrentGalleryView = parent.Add<GalleryView>(view => view.tooltipParent = labels);
        parent.Add<GallerySkinController>(skins =>
        {
            skins.view = CurrentGalleryView;
            skins.skinsMenu = Skins;
            skins.sceneLighting = parent.Get<SceneLighting>()!;
        });

        State.ConfettiEffects = [BuildConfetti(parent, x: -3.6f), BuildConfetti(parent, x: 0), BuildConfetti(parent, x: 3.6f)];
        parent.Add<PageAudioController>(static sounds =>
        {
            var music = new PlayAudioData { audioClip = AudioList.MAIN_COLLECTIONS, audioType = AudioType.BGM };
            sounds.pageAudioDataList =
                [new() { pages = [GalleryPageNames.OwnGallery, GalleryPageNames.VisitedGallery, GalleryPageNames.LockedRoom], audioData = music }];
        });
    }

    /// <summary>Builds a source of confetti in front of the room. It is off until the player has bought a room.</summary>
    static ParticleEffect BuildConfetti(SceneObject parent, float x)
    {
        var confetti = new SceneObject("confetti", parent) { LocalPosition = new(x, 0.4f, 1.5f) };
        return confetti.Add<ParticleEffect>(static particles =>
        {
            particles.PlaysOnEnable = false;
            particles.Style = ParticleStyle.Confetti with { ParticlesPerSecond = 14, SizeOverTime = new(1.1f, 1.1f, 0.5f), Speed = new(0, 6.4f, 0) };
        });
    }

    /// <summary>Leaves the gallery and returns to the city. <see cref="GalleryVisualizationMenu"/> does this for all pages of the gallery.</summary>
    public static void ReturnToCity() => World.Current.Scenes.Find<GalleryVisualizationMenu>(withInactive: true)!.LeaveBuilding();

    /// <summary>Objects that are created with the gallery scene and used by the gallery's pages.</summary>
    sealed class GallerySceneObjects
    {
        public GalleryView? CurrentGalleryView;
        public SkinsMenu? SkinsMenu;
        public List<ParticleEffect> ConfettiEffects = [];
    }
}
