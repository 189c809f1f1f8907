namespace Vantor;

/// <summary>Adds the kiosk to the city, with its newspaper and its surveys.</summary>
public sealed class KioskFeature : IFeature
{
    public void AddTo(World world)
    {
        CitySystemRegistry.RegisterSystem<KioskBuilder>(world);

        // all surveys of this game are personality quizzes
        world.GetSingleton<PlatformServices>().CreateSurveyView = PersonalityQuizView.CreateView;

        // both popups are created together with the city: the newspaper can open by itself, and the survey receives an event before it opens
        ScenePages.AddPage(world, new(PopupNews.PageName, PopupNews.Build)
        {
            IsPopup = true,
            IsCreatedInAdvance = true,
            QueueSettings = (QueuedPageKind.Unsolicited, Priority: 70),
        });
        ScenePages.AddPage(world, new(PopUpSurvey.PageName, PopUpSurvey.Build)
        {
            IsPopup = true,
            KeepsTopBar = true,
            IsCreatedInAdvance = true,
        });
    }
}

/// <summary>Builds the kiosk each time the city is created.</summary>
public sealed class KioskBuilder : Component
{
    protected override void OnCreated() => KioskCityObject.Build(Object.Get<CitySkinSystem>()!.defaultCity);
}
