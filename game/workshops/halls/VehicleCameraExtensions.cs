namespace Vantor;

/// <summary>Points a camera at the frame of a vehicle, which is the vehicle without its removable parts.</summary>
public static class VehicleCameraExtensions
{
    extension(HelperCore)
    {
        /// <summary>Points the camera at the vehicle's body. The parts around the body are ignored.</summary>
        public static void AdjustCameraFrameTarget(AssembledItemView frame, VirtualCamera camera, float favorMedianPercentage)
        {
            var body = frame.mainCollider?.Object.Get<ModelView>() ?? FindChassis(frame);
            HelperCore.AdjustCameraItemTarget(frame, camera, favorMedianPercentage, body.WorldBounds, frame.Object.Rotation);
        }
    }

    static ModelView FindChassis(AssembledItemView frame) =>
        frame.Object.GetAllInBranch<ModelView>().First(static part => part.Object.Name.Contains("chassi", StringComparison.OrdinalIgnoreCase));
}
