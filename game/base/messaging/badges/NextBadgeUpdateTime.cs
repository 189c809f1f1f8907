namespace Vantor;

/// <summary>The next time at which a badge must be updated, for example because an item in a workshop is finished then.</summary>
public struct NextBadgeUpdateTime
{
    DateTime? time;

    /// <summary>True if the badge must be updated now. Only compares the times in every 15th frame, so a caller can read this in each frame.</summary>
    public readonly bool IsDue => time is not null && HelperCore.IsFrameToUpdate() && time < GameTimeController.GetServerCurrentTime();

    /// <summary>Adds a time at which the badge may change, or null for none. Keeps only the earliest future time.</summary>
    public void AddCandidateTime(DateTime? candidate)
    {
        var isInFuture = candidate > GameTimeController.GetServerCurrentTime();
        var isEarliest = time is null || candidate <= time;
        if (isInFuture && isEarliest)
            time = candidate;
    }

    /// <summary>Lets the badge be updated as soon as possible.</summary>
    public void MarkAsDue() => time = DateTime.MinValue;

    public void Clear() => time = null;
}
