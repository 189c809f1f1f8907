namespace Vantor;

/// <summary>Changes the pose of a worker. The model of each pose replaces the previous one at once, so the worker bends the knees meanwhile, and raised arms
/// are at half height for a moment.</summary>
public sealed class WorkerPose(ModelView worker)
{
    const float ChangeSeconds = 0.32f;

    /// <summary>By how much the worker becomes smaller while bending the knees, as a fraction of the height.</summary>
    const float BendFraction = 0.1f;

    const string RaisedArms = "happy", HalfRaisedArms = "act_hands_smiling";

    string previousPose = "", pose = "";
    float progress = 1;

    /// <summary>The worker's height while bending the knees, as a fraction of the usual height.</summary>
    public float HeightFactor => 1 - BendFraction * MathF.Sin(progress * MathF.PI);

    /// <summary>Continues the change to a pose. Called in each frame.</summary>
    public void Show(string wantedPose)
    {
        if (wantedPose != pose)
            (previousPose, pose, progress) = (pose, wantedPose, pose.Length == 0 ? 1 : 0);

        progress = MathF.Min(1, progress + worker.World.Time.DeltaSeconds / ChangeSeconds);
        worker.ModelStateName = GetShownPose();
    }

    /// <summary>Returns the previous pose in the first third of the change, and then the new one. If the worker raises or lowers the arms, they are at half
    /// height in the second third.</summary>
    string GetShownPose()
    {
        const float firstThird = 0.35f, secondThird = 0.65f;
        if (progress < firstThird)
            return previousPose;

        var areArmsMoving = previousPose == RaisedArms || pose == RaisedArms;
        return areArmsMoving && progress < secondThird ? HalfRaisedArms : pose;
    }
}
