using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The popup that is shown while the server looks for a league group for the player.
/// If there is no group after five seconds, the player can close the popup and keep playing.</summary>
public sealed class RegisteringPopupView : Component
{
    const float TIME_TO_CHECK_REGISTER = 5;

    /// <summary>After this time, the server has usually found a group.</summary>
    const float UsualSearchSeconds = 3.2f;
    const string REGISTRATION_KEY = "registration", TAKING_A_WHILE = "registering_delay";

    Text registerText = null!;
    SceneObject keepPlayingButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("registering").FillParent();

        // blocks taps on the page below
        root.AddChild("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        var view = root.Add<RegisteringPopupView>(static popup => popup.BuildPanel());

        // the panel appears when that of the divisions has disappeared
        var fade = root.AddFadeInAndOut();
        fade.enterDelay = fade.movementTime;
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(() => view.StartRoutine(view.WaitForGroup()));
        page.onExitPage.Add(view.StopAllRoutines);
        return page;
    }

    void BuildPanel()
    {
        const float panelWidth = 560, panelHeight = 150;
        var panel = Object.AddChild("panel").PinAt(Anchor.Bottom, size: new(panelWidth, panelHeight), offset: new(0, Theme.SpacingL));
        panel.AddBackground(Theme.Panel);
        panel.Add<TallWindowShift>(static panel => panel.Enlargement = 1.8f);

        // centres the column's content, so that the text is in the middle until the button appears below it
        var column = panel.AddColumn(padding: new Insets(30, 10)).FillParent();
        column.CentreChildrenVertically();
        registerText = column.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        keepPlayingButton = column.AddActionButton(ButtonStyle.Accent, GetLeagueText("keep_playing"), LeaguePopupFactory.LeaveLeague, height: 56).Object;
    }

    static bool HasGroup => GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERED;

    /// <summary>Lets the guests arrive in the hall, and asks the server for the player's group after three and after five seconds.</summary>
    IEnumerator WaitForGroup()
    {
        keepPlayingButton.SetActive(false);

        // the dots behind the text change twice a second
        var message = StringTables.Get(TextTables.League, REGISTRATION_KEY);
        var textAnimation = StartRoutine(HelperCore.LoadStringAnimation(registerText, message, frequencyAnimation: 0.5f));

        LeagueMenuController.CurrentPage?.hall.LetGuestsIn();
        yield return new WaitSeconds(UsualSearchSeconds);
        yield return GameData.League.GetPlayerLeagueInfo(hasLoading: false);
        if (!HasGroup)
        {
            yield return new WaitSeconds(TIME_TO_CHECK_REGISTER - UsualSearchSeconds);
            yield return GameData.League.GetPlayerLeagueInfo(hasLoading: true);
        }

        StopRoutine(textAnimation);
        if (HasGroup)
        {
            // the league's button in the city needs no badge, because the player sees the new group now
            RuntimeLeagueData.DeviceData.firstLeagueRegistration = false;
            Send(new TriggerOpenPopup(LeaguePageNames.Presentation, closeCurrentOpenPopup: true));
            yield break;
        }

        // without a group, the player can continue to play and return later
        registerText.Localize(GetLeagueText(TAKING_A_WHILE));
        keepPlayingButton.SetActive(true);
    }
}
