using System.Runtime.CompilerServices;

namespace Vantor.RuntimeData;

/// <summary>
/// Tells whether the city is playing an animated sequence, such as a camera movement or a construction. The city ignores taps during a sequence.
/// </summary>
public class RuntimeCityDoingFeedbackData
{
    public bool doingFeedback { get; private set; }

    /// <summary>Whether an animated sequence is running.</summary>
    public bool IsRunning => doingFeedback;

    /// <summary>The name of the method that started the last animated sequence, for error messages.</summary>
    public string startedByMethod { get; private set; } = "";

    /// <summary>
    /// Makes the city ignore taps, because an animated sequence begins. Call <see cref="AllowTaps"/> when the sequence ends, also if it fails.
    /// </summary>
    public void BlockTaps([CallerMemberName] string caller = "") => SetDoingFeedback(true, caller);

    /// <summary>Makes the city react to taps again, because the animated sequence has ended.</summary>
    public void AllowTaps() => SetDoingFeedback(false);

    /// <summary>Sets whether an animated sequence is running, and informs all listeners.</summary>
    public void SetDoingFeedback(bool doing, [CallerMemberName] string caller = "")
    {
        doingFeedback = doing;
        if (doing)
            startedByMethod = caller;
        Send(new OnCityBuildingDoingFeedbackChanged());
    }
}
