namespace Vantor.RuntimeData;

/// <summary>The delay of one second after each change of page or popup. During this delay, taps on the city wait, and some buttons are disabled.</summary>
public class PagesDelayStateData
{
    const float TIME_PAGES_DELAY = 1;

    public bool pagesDelayState;

    /// <summary>The remaining seconds of the delay.</summary>
    public float curentPagesDelayTime;

    /// <summary>The last page whose opening has started a delay.</summary>
    public string lastPageDelay = "";

    /// <summary>Starts the delay, or starts it again.</summary>
    public void SetPagesDelayState() => (pagesDelayState, curentPagesDelayTime) = (true, TIME_PAGES_DELAY);

    public void SetNotPagesDelay() => (pagesDelayState, curentPagesDelayTime) = (false, 0);

    public void CountTime(float seconds) => curentPagesDelayTime -= seconds;
}
