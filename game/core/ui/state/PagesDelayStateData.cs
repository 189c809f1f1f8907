namespace Vantor.RuntimeData;

/// <summary>The delay of one second after each change of page or popup. During this delay, taps on the city wait, and some buttons are disabled.</summary>
public class PagesDelayStateData
{
    const float TIME_PAGES_DELAY = 1;

    /// <summary>True while the delay is running.</summary>
    public bool pagesDelayState;

    /// <summary>Remaining seconds of the delay after the last change of page or popup.</summary>
    public float curentPagesDelayTime;

    /// <summary>Name of the page that was opened last. Opening another page starts the delay, but opening the same page again doesn't.</summary>
    public string lastPageDelay = "";

    /// <summary>Lets taps on the city wait for one second.</summary>
    public void DelayTaps() => SetPagesDelayState();

    /// <summary>Starts the delay after a change of page or popup. If a delay is already running, it begins again.</summary>
    public void SetPagesDelayState()
    {
        pagesDelayState = true;
        curentPagesDelayTime = TIME_PAGES_DELAY;
    }

    /// <summary>Ends the delay.</summary>
    public void SetNotPagesDelay()
    {
        pagesDelayState = false;
        curentPagesDelayTime = 0;
    }

    public void CountTime(float seconds) => curentPagesDelayTime -= seconds;
}
