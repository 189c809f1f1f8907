namespace Vantor;

/// <summary>Adds the kiosk to the city, with its newspaper and its surveys.</summary>
public sealed class KioskFeature : IFeature
{
    const int AfterNewSeasons = 70;

    public void AddTo(World world)
    {
        world.GetSingleton<PlatformServices>().Surveys = SurveyQuizView.Open;
        CitySystems.Add<KioskBuilder>(world);
        ScenePages.Add(world,
            new(PopupNews.PageName, PopupNews.Build) { IsPopup = true, IsCreatedWithScene = true, Queue = (QueuedPageKind.Unsolicited, AfterNewSeasons) });
        ScenePages.Add(world, new(PopUpSurvey.PageName, PopUpSurvey.Build) { IsPopup = true, KeepsTopBar = true, IsCreatedWithScene = true });
    }
}

/// <summary>Builds the kiosk each time the city is created.</summary>
public sealed class KioskBuilder : Component
{
    protected override void OnCreated() => Kiosk.Build(Object.Get<CitySkinSystem>()!.defaultCity);
}
