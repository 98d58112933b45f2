namespace Vex.Services;

/// <summary>Something that is started while the game boots and tells when it is ready.</summary>
public interface IService
{
    void Initialize();

    event Action? OnInitialized;

    event Action? OnFailedToInitialize;
}
