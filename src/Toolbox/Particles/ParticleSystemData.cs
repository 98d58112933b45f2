namespace Vex.VFX.Particles;

/// <summary>A particle value for each axis.</summary>
public readonly record struct ParticleSystemData(ParticleValue x, ParticleValue y, ParticleValue z);
