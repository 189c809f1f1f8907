using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The popup that is shown while the server looks for a league group for the player.
/// If there is no group after five seconds, the player can close the popup and keep playing.</summary>
public sealed class RegisteringPopupView : Component
{
    const float TIME_TO_CHECK_REGISTER = 5;
    const string REGISTRATION_KEY = "registration", TAKING_A_WHILE = "registering_delay";

    Text registerText = null!;
    SceneObject keepPlayingButton = null!;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("registering").FillParent();
        // blocks taps on the page below
        root.AddChild("shield").FillParent().Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        var panel = root.AddChild("panel").PinAt(Anchor.Bottom, size: new(560, 150), offset: new(0, Theme.SpacingL));
        panel.AddBackground(Theme.Panel);

        // centres the column's content, so that the text is in the middle until the button appears below it
        var column = panel.AddColumn(padding: new Insets(30, 10)).FillParent();
        column.CentreChildrenVertically();
        var text = column.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        var button = column.AddActionButton(ButtonStyle.Accent, GetLeagueText("keep_playing"), static () =>
        {
            LeaguePopupFactory.CloseCurrentPopup();
            LeagueMenuController.CurrentPage?.CloseLeague();
        }, height: 56);
        var view = root.Add<RegisteringPopupView>(popup => (popup.registerText, popup.keepPlayingButton) = (text, button.Object));
        var fade = root.AddFadeInAndOut();
        var page = root.Add<UIPage>(page => page.transitions = [fade]);
        page.onEnterPage.Add(() => view.StartRoutine(view.WaitForGroup()));
        page.onExitPage.Add(view.StopAllRoutines);
        return page;
    }

    IEnumerator WaitForGroup()
    {
        keepPlayingButton.SetActive(false);
        var dots = StartRoutine(HelperCore.LoadStringAnimation(registerText, StringTables.Get(TextTables.League, REGISTRATION_KEY), 0.5f));
        if (LeagueMenuController.CurrentPage is { } menu)
            StartRoutine(menu.hall.SeatGuests());
        yield return new WaitSeconds(TIME_TO_CHECK_REGISTER);
        StopRoutine(dots);
        yield return GameData.League.GetPlayerLeagueInfo(hasLoading: true);
        if (GameData.League.playerLeague?.status == RegisterLeagueStatus.REGISTERED)
        {
            RuntimeLeagueData.DeviceData.firstLeagueRegistration = false;
            Send(new TriggerOpenPopup(LeaguePageNames.Presentation, closeCurrentOpenPopup: true));
            yield break;
        }

        registerText.Localize(GetLeagueText(TAKING_A_WHILE));
        keepPlayingButton.SetActive(true);
    }
}
