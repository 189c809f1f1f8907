namespace Vantor;

/// <summary>The kiosk beside the clock tower in the city. Small buttons above it open the newspaper and the survey.</summary>
public sealed class KioskCityObject : BaseCityObjectComponent
{
    const float ButtonSize = 40;

    /// <summary>The distance from the centre of the square to the kiosk. The clock tower stands on the same square.</summary>
    static readonly Vector3 positionOnSquare = new(9.6f, 0.24f, -3.2f);

    readonly Listeners listeners = new();
    SceneObject buttonSign = null!, newsButton = null!, surveyButton = null!;

    public static void Build(SceneObject city)
    {
        var centreOfSquare = CityModelBuilder.GetBlockCentre(column: 2, row: 2);
        var kioskObject = new SceneObject("kiosk", city)
        {
            Layer = (int)LayerType.INTERACTABLE_OBJ,
            Position = centreOfSquare + positionOnSquare,
            LocalScale = new(1.25f),
        };
        kioskObject.Add<ModelView>(static model => model.ModelName = "kiosk");

        // the player can tap any part of the kiosk
        var tapArea = kioskObject.Add<BoxCollider>();
        tapArea.FitToModels();
        kioskObject.Add<KioskCityObject>(kiosk =>
        {
            kiosk.objCollider = tapArea;
            kiosk.BuildButtons();
        });
    }

    /// <summary>Adds a sign above the kiosk, with the button for the newspaper at the left and the button for the survey at the right.</summary>
    void BuildButtons()
    {
        const float distanceFromCentre = (ButtonSize + Theme.SpacingXS) / 2;
        buttonSign = FloatingSignCanvas.AddSign(Object, heightAboveTarget: 4.6f, minScale: 0.9f);
        newsButton = AddButton("news", OpenNewspaper, horizontalOffset: -distanceFromCentre);

        // this icon is a question mark; unappraised items have the same one
        surveyButton = AddButton("unappraised", OpenSurveyPopUp, horizontalOffset: distanceFromCentre);
    }

    SceneObject AddButton(string icon, Action action, float horizontalOffset)
    {
        var button = CityPinFactory.AddSmallDarkPin(buttonSign, icon, action, ButtonSize);
        return button.PinAt(Anchor.Bottom, size: new(ButtonSize), offset: new(horizontalOffset, 0));
    }

    protected override void OnCreated() => listeners
        .Add<OnPlayerDataChanged>(_ => UpdateButtons())
        // the page also changes when a visit to another player's city begins or ends
        .Add<TriggerChangePage>(_ => UpdateButtons());

    protected override void OnStarted() => UpdateButtons();

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the buttons for which there is a newspaper or a survey. In another player's city, both are hidden.</summary>
    void UpdateButtons()
    {
        var isOwnCity = !GameData.Player.isVisitingCity;
        newsButton.SetActive(isOwnCity && PopupNews.ActiveNews.Count > 0);
        surveyButton.SetActive(isOwnCity && PopUpSurvey.FindAvailableSurvey() is not null);
        FloatingSignCanvas.RequestPositionUpdate(buttonSign);
    }

    public override CityInteractableObjectType GetCityInteractableObjectType() => CityInteractableObjectType.OTHER;

    /// <summary>Called when the player taps the kiosk itself.</summary>
    public override void OnTapInteractableObj() => OpenNewspaper();

    void OpenNewspaper()
    {
        if (newsButton.IsActiveSelf && !HelperCore.HasTutorial())
            Send(new TriggerOpenPopup(PopupNews.PageName));
    }

    static void OpenSurveyPopUp()
    {
        if (HelperCore.HasTutorial())
            return;

        var survey = PopUpSurvey.FindAvailableSurvey();
        if (survey is null)
            return;

        // the first event tells the popup which survey to offer
        Send(new TriggerSurvey(survey));
        Send(new TriggerOpenPopup(PopUpSurvey.PageName));
    }
}
