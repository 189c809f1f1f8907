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

        // the pages are built later, and find these objects in State
        var skinsMenu = parent.Add<SkinsMenu>(static menu => menu.howToPlayType = "room");
        State.SkinsMenu = skinsMenu;

        var labels = Canvas.Create("labels", LabelSortOrder, parent).Object;
        var galleryView = parent.Add<GalleryView>(view => view.tooltipParent = labels);
        State.CurrentGalleryView = galleryView;

        parent.Add<GallerySkinController>(skins =>
        {
            skins.view = galleryView;
            skins.skinsMenu = skinsMenu;
            skins.sceneLighting = parent.Get<SceneLighting>()!;
        });

        State.ConfettiEffects = [BuildConfetti(parent, x: -3.6f), BuildConfetti(parent, x: 0), BuildConfetti(parent, x: 3.6f)];
        parent.Add<PageAudioController>(AddMusic);
    }

    static void AddMusic(PageAudioController sounds)
    {
        var music = new PlayAudioData { audioClip = AudioList.MAIN_COLLECTIONS, audioType = AudioType.BGM };
        List<string> pagesWithMusic = [GalleryPageNames.OwnGallery, GalleryPageNames.VisitedGallery, GalleryPageNames.LockedRoom];
        sounds.pageAudioDataList = [new() { pages = pagesWithMusic, audioData = music }];
    }

    /// <summary>Builds a source of confetti in front of the room. It is off until the player has bought a room.</summary>
    static ParticleEffect BuildConfetti(SceneObject parent, float x)
    {
        var confetti = new SceneObject("confetti", parent) { LocalPosition = new(x, 0.4f, 1.5f) };
        var upwards = new Vector3(0, 6.4f, 0);
        return confetti.Add<ParticleEffect>(particles =>
        {
            particles.PlaysOnEnable = false;
            particles.Style = ParticleStyle.Confetti with { ParticlesPerSecond = 14, SizeOverTime = new(1.1f, 1.1f, 0.5f), Speed = upwards };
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
