namespace Vantor;

/// <summary>Adds the kiosk to the city, with its newspaper and its surveys.</summary>
public sealed class KioskFeature : IFeature
{
    const int NewsQueueOrder = 70;

    public void AddTo(World world)
    {
        world.GetSingleton<PlatformServices>().CreateSurveyView = PersonalityQuizView.CreateView;
        CitySystemRegistry.RegisterSystem<KioskBuilder>(world);
        ScenePages.AddPage(world,
            new(PopupNews.PageName, PopupNews.Build)
            {
                IsPopup = true,
                IsCreatedInAdvance = true,
                QueueSettings = (QueuedPageKind.Unsolicited, NewsQueueOrder),
            });
        ScenePages.AddPage(world, new(PopUpSurvey.PageName, PopUpSurvey.Build) { IsPopup = true, KeepsTopBar = true, IsCreatedInAdvance = true });
    }
}

/// <summary>Builds the kiosk each time the city is created.</summary>
public sealed class KioskBuilder : Component
{
    protected override void OnCreated() => KioskCityObject.Build(Object.Get<CitySkinSystem>()!.defaultCity);
}
